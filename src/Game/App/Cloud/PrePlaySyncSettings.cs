namespace Pawnhollow;

/// <param name="Timeout">The most seconds that a child who begins to play waits for what it has reached elsewhere.</param>
public sealed record PrePlaySyncSettings(double Timeout = 5);
