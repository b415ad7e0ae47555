namespace Pawnhollow.Family;

/// <summary>Where the publisher's games on this computer share their accounts.</summary>
/// <param name="Folder">The publisher's folder, beside those of its games.</param>
public sealed record SharedLoginSettings(string Folder)
{
    /// <summary>The publisher's folder in the application data of the user; null if the system has no place for that.</summary>
    public static SharedLoginSettings? Default =>
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify) is { Length: > 0 } home
            ? new SharedLoginSettings(Path.Combine(home, "Tivoro"))
            : null;
}
