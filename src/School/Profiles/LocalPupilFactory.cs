using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Creates local profiles. They are never sent to the school's services.</summary>
public sealed class LocalPupilFactory(IProfileManager children, Texts texts)
{
    public void Add(string name, string avatar)
    {
        var child = new Profile(Guid.NewGuid().ToString(), name) { Avatar = avatar };
        child.AddLocalGroup(texts.Get("Pebblecap.Profiles.LocalClassLabel"));
        children.Add(child);
    }
}
