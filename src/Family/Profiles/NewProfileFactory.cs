using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Creates profiles with the default name and a random avatar.</summary>
public sealed class NewProfileFactory(BackendSettings backend, Texts texts, RandomNumbers random)
{
    public string Name => texts.Get("default_child_profile_name");

    public string RandomAvatar => Avatars.Choose(random, []);

    /// <summary>Creates a profile that is local until an account takes it in.</summary>
    /// <param name="id">Id under which its save is stored; by default the one that is used before there is an account.</param>
    public Profile Create(string? id = null) =>
        new(id ?? backend.KeyOf(Profile.FallbackId), Name, new ProfileMetadata { EmoteId = RandomAvatar }, new UnsentChange());
}
