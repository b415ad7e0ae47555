namespace Pawnhollow.Tests;

/// <summary>Reports progress synchronously, not later on another thread.</summary>
public sealed class ProgressRecorder(Action<float> hear) : IProgress<float>
{
    public void Report(float value) => hear(value);
}
