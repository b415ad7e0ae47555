namespace Pawnhollow.Sync;

/// <summary>The profile list can't do what was requested.</summary>
/// <param name="message">The reason; "{0}" is replaced by the profile.</param>
public sealed class ProfileException(IProfile profile, string message) : InvalidOperationException(string.Format(null, message, profile));
