namespace Pawnhollow.Shelf;

/// <summary>Loads the children of the first games when their scene begins.</summary>
internal sealed class LegacyProfileLoader(LegacyProfileManager profiles, LegacyProfileSettings settings) : IStarted
{
    public void Started() => profiles.LoadProfiles(settings.NumberOfProfiles);
}
