namespace Pawnhollow.Family;

/// <param name="Folder">The folder of the maker, beside those of its games.</param>
public sealed record SharedLoginSettings(string Folder)
{
    /// <summary>Where the system keeps what belongs to a user; null when it names no place for that.</summary>
    public static SharedLoginSettings? Usual =>
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify) is { Length: > 0 } home
            ? new SharedLoginSettings(Path.Combine(home, "Tivoro"))
            : null;
}
