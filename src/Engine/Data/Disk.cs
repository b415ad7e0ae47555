namespace Pawnhollow.Engine;

/// <summary>The steps by which a file reaches the disk, one by one, so that a test can let each of them fail.</summary>
public class Disk
{
    public virtual Stream Create(string path) => new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.None);

    public virtual void Write(Stream stream, ReadOnlySpan<byte> bytes) => stream.Write(bytes);

    /// <summary>Returns when the bytes would survive a pulled plug.</summary>
    public virtual void Flush(Stream stream) => ((FileStream)stream).Flush(true);

    public virtual void Replace(string from, string to) => File.Move(from, to, true);
}
