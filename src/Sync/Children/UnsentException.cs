namespace Pawnhollow.Sync;

/// <summary>Some profiles of the account have not reached it yet, so their progress would stay on this device at a logout.</summary>
public sealed class UnsentException() : ServiceException("Some profiles have not joined the account yet");
