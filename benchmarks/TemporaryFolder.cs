namespace Pawnhollow.Benchmarks;

/// <summary>A folder that is gone at the end.</summary>
internal sealed class TemporaryFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(Path, true);
}
