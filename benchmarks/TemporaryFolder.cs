namespace Pawnhollow.Benchmarks;

/// <summary>A temporary folder, deleted by <see cref="Dispose"/>.</summary>
internal sealed class TemporaryFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(Path, true);
}
