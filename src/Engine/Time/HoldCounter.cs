namespace Pawnhollow.Engine;

/// <summary>
/// Something that lasts as long as anybody holds it, such as a rest of the game or an open bag. Those who do need not know of each other.
/// </summary>
/// <param name="changed">The first one takes hold, or the last one has let go.</param>
public sealed class HoldCounter(Action? changed = null)
{
    private int held;

    public bool Any => held > 0;

    /// <summary>Holds it until what this gives is disposed.</summary>
    public IDisposable Take()
    {
        if (++held == 1) changed?.Invoke();
        return new Hold(this);
    }

    private void LetGo()
    {
        if (--held == 0) changed?.Invoke();
    }

    private sealed class Hold(HoldCounter holdCounter) : IDisposable
    {
        private bool hasLetGo;

        public void Dispose()
        {
            if (hasLetGo) return;
            hasLetGo = true;
            holdCounter.LetGo();
        }
    }
}
