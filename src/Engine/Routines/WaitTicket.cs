namespace Pawnhollow.Engine;

/// <summary>Refers to one use of a pooled wait, and becomes invalid when that ends.</summary>
internal readonly struct WaitTicket(PendingWait wait)
{
    private readonly short use = wait.Use;

    public PendingWait Wait => wait;

    public bool IsOpen => wait.Use == use && !wait.HasEnded;
}
