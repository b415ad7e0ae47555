namespace Pawnhollow.Tests;

/// <summary>Hears of progress at once, not when some thread has time for it.</summary>
internal sealed class ProgressRecorder(Action<float> hear) : IProgress<float>
{
    public void Report(float value) => hear(value);
}
