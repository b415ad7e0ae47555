namespace Pawnhollow;

/// <param name="Timeout">Maximum wait for progress from other devices before play begins, in seconds.</param>
public sealed record PrePlaySyncSettings(double Timeout = 5);
