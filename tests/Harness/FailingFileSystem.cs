namespace Pawnhollow.Tests;

/// <summary>A file system that fails at one step of writing a file: "create", "write", "flush" or "replace".</summary>
public sealed class FailingFileSystem : FileSystem
{
    public volatile string FailingStep = "";

    /// <summary>How long the game tries to save at its end, in case the disk works again.</summary>
    public TimeSpan Timeout { get; init; }

    public override TimeSpan ShutdownRetryTime => Timeout;

    public override Stream Create(string path) => Try("create") ?? base.Create(path);

    public override void Write(Stream stream, ReadOnlySpan<byte> bytes)
    {
        base.Write(stream, bytes[..(bytes.Length / 2)]);
        Try("write");
        base.Write(stream, bytes[(bytes.Length / 2)..]);
    }

    public override void Flush(Stream stream)
    {
        Try("flush");
        base.Flush(stream);
    }

    public override void Replace(string from, string to)
    {
        Try("replace");
        base.Replace(from, to);
    }

    private Stream? Try(string step) => FailingStep == step ? throw new IOException("The disk is full.") : null;
}
