namespace Pawnhollow;

/// <summary>A file in the backup folder, with its content or the reason why it can't be read.</summary>
/// <param name="Name">File name without the extension.</param>
/// <param name="Data">The content, or null if it can't be read.</param>
/// <param name="Problem">Error message if the file can't be read.</param>
public sealed record Backup(string Name, DataDumped? Data, string Problem = "");
