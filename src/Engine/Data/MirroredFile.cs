namespace Pawnhollow.Engine;

/// <summary>
/// A file that the data folder stores twice, so that no damage to one of the two loses anything: each write also updates the backup.
/// Reading returns the first of them that is intact.
/// </summary>
public sealed class MirroredFile(DataFolder folder, string name, Log log)
{
    private readonly string backup = DataFolder.BackupNameOf(name);

    /// <summary>Parses as much as possible of a file, or returns null. <paramref name="damage"/> is null if all of it is valid.</summary>
    public delegate T? Parser<out T>(byte[] bytes, out string? damage);

    /// <summary>Returns when the file is on the disk; its backup follows in the background. If this throws, the file is unchanged.</summary>
    public void Write(ReadOnlySpan<byte> text)
    {
        var bytes = TrailingChecksum.Append(text);
        folder.Write(name, bytes);
        folder.WriteSoon(backup, bytes);
    }

    /// <summary>Writes in the background.</summary>
    public void WriteSoon(ReadOnlySpan<byte> text) => WriteUnchanged(TrailingChecksum.Append(text));

    /// <summary>Writes a complete file of another device in the background. It gets no checksum, because that would change its hash.</summary>
    public void WriteUnchanged(byte[] file)
    {
        folder.WriteSoon(name, file);
        folder.WriteSoon(backup, file);
    }

    /// <summary>
    /// Returns the file if it is intact, else its backup, else the one of which more is readable. If one of the two is intact, it replaces
    /// the other. A file that could not be read completely is copied before it can be overwritten.
    /// </summary>
    /// <param name="read">Reads one of the two. Returns null if it is missing or unavailable.</param>
    /// <param name="parse">Called for both files only if the first is damaged.</param>
    /// <param name="sizeOf">Measures what was readable of a damaged file.</param>
    public Content<T> Read<T>(Func<string, byte[]?> read, Parser<T> parse, Func<T, int> sizeOf)
    {
        var damages = new List<string>();
        T? best = default;
        foreach (var one in new[] { name, backup })
        {
            if (read(one) is not { } bytes) continue;
            if (bytes.Length == 0)
            {
                damages.Add($"{one} is empty.");
                continue;
            }
            var found = parse(bytes, out var damage);
            var isAsWritten = TrailingChecksum.Verify(bytes);
            if (isAsWritten == false) damage ??= "Its checksum is wrong.";
            if (damage is null)
            {
                if (one == backup) log.Warn($"{string.Concat(damages.DefaultIfEmpty($"{name} is unavailable."))} Its backup was loaded.");
                // Without this, the next damage could hit the only intact copy. A file that another program has locked stays unchanged.
                if (one == name) folder.Repair(backup, bytes);
                else if (damages.Count > 0 || !folder.Has(name)) folder.Repair(name, bytes);
                return new(found, bytes, "");
            }
            damages.Add($"{one} could not be read completely and was kept as {folder.BackUpDamaged(one)}. {damage}");
            if (found is not null && (best is null || sizeOf(found) > sizeOf(best))) best = found;
            // The disk is fine, but another version of the game wrote parts that this one can't read. The backup could only be older.
            if (isAsWritten == true && found is not null) break;
        }
        var all = string.Join(' ', damages);
        if (best is not null) log.Warn($"{all} The rest was recovered.");
        return new(best, null, all);
    }

    /// <summary>The result of reading.</summary>
    /// <param name="Value">The parsed content. Null if there is no file or nothing is readable.</param>
    /// <param name="Bytes">The intact file, or null if parts of the value are lost.</param>
    /// <param name="Damage">Describes the damage to both files. Empty if there is no file or one of them is intact.</param>
    public readonly record struct Content<T>(T? Value, byte[]? Bytes, string Damage);
}
