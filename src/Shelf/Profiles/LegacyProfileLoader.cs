namespace Pawnhollow.Shelf;

/// <summary>Loads the children of the first games when their scene begins.</summary>
internal sealed class LegacyProfileLoader(LegacyProfileManager profiles, LegacyProfileSettings settings) : IStartable
{
    public void Start() => profiles.LoadProfiles(settings.NumberOfProfiles);
}
