namespace Pawnhollow.Sync;

/// <summary>A list of children was asked for something that it can't do.</summary>
/// <param name="profile">The child that it is about.</param>
/// <param name="message">What is wrong; "{0}" stands for the child.</param>
public sealed class ProfileException(IProfile profile, string message) : InvalidOperationException(string.Format(null, message, profile));
