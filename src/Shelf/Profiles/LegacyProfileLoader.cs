namespace Pawnhollow.Shelf;

/// <summary>Loads the legacy profiles when their scene starts.</summary>
internal sealed class LegacyProfileLoader(LegacyProfileManager profiles, LegacyProfileSettings settings) : IStartable
{
    public void Start() => profiles.LoadProfiles(settings.NumberOfProfiles);
}
