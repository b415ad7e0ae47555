using System.Collections.Concurrent;

namespace Pawnhollow.Tests;

/// <summary>A disk that can be full. It does not flush to the hardware, because no real process is killed in these tests.</summary>
public sealed class SimulatedDisk(ConcurrentQueue<byte[]> kept) : FileSystem
{
    public volatile bool IsFull;

    /// <summary>A device that loses power makes no last attempts to write.</summary>
    public override TimeSpan ShutdownRetryTime => TimeSpan.Zero;

    public override Stream Create(string path) => IsFull ? throw new IOException("The disk is full.") : base.Create(path);

    public override void Flush(Stream stream) => stream.Flush();

    public override void Replace(string from, string to)
    {
        if (to.EndsWith(".kept", StringComparison.Ordinal)) kept.Enqueue(File.ReadAllBytes(from));
        File.Move(from, to, true);
    }
}
