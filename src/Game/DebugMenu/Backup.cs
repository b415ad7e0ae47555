namespace Pawnhollow;

/// <summary>A file in the folder of backups, and what is in it, or why it can't be read.</summary>
/// <param name="Name">Its name without the ending.</param>
/// <param name="Data">What it holds.</param>
/// <param name="Problem">Why it can't be read.</param>
public sealed record Backup(string Name, DataDumped? Data, string Problem = "");
