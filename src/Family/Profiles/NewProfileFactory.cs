using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Makes children of whom nothing is known yet: they have the usual name, and a face by chance.</summary>
public sealed class NewProfileFactory(BackendSettings backend, Texts texts, RandomNumbers random)
{
    public string Name => texts.Get("default_child_profile_name");

    public string AnyFace => Avatars.Choose(random, []);

    /// <summary>A child that lives on this computer alone, until an account takes it in.</summary>
    /// <param name="id">Under which its file lies; without one, the id of who plays before there is an account.</param>
    public Profile Make(string? id = null) =>
        new(id ?? backend.KeyOf(Profile.FallbackId), Name, new ProfileMetadata { EmoteId = AnyFace }, new UnsentChange());
}
