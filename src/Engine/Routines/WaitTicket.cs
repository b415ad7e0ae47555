namespace Pawnhollow.Engine;

/// <summary>Remembers a wait as it was: the same object serves again for other waits later.</summary>
internal readonly struct WaitTicket(PendingWait wait)
{
    private readonly short use = wait.Use;

    public PendingWait Wait => wait;

    public bool IsOpen => wait.Use == use && !wait.HasEnded;
}
