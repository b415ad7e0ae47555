namespace Pawnhollow.Engine;

/// <summary>
/// Reference counter for a shared state, such as a paused game or an open bag. The state lasts until all holders have released it, so they
/// need not know of each other.
/// </summary>
/// <param name="changed">Called when the first holder takes the state and when the last one releases it.</param>
public sealed class HoldCounter(Action? changed = null)
{
    private int holders;

    public bool Any => holders > 0;

    /// <summary>Holds the state until the result is disposed.</summary>
    public IDisposable Take()
    {
        if (++holders == 1) changed?.Invoke();
        return new Hold(this);
    }

    private void Release()
    {
        if (--holders == 0) changed?.Invoke();
    }

    private sealed class Hold(HoldCounter holdCounter) : IDisposable
    {
        private bool isReleased;

        public void Dispose()
        {
            if (isReleased) return;
            isReleased = true;
            holdCounter.Release();
        }
    }
}
