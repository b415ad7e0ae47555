using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Adds the children whom a teacher makes on this computer. The services of the school never hear of them.</summary>
public sealed class LocalPupilFactory(IProfileManager children, Texts texts)
{
    public void Add(string name, string avatar)
    {
        var child = new Profile(Guid.NewGuid().ToString(), name) { Avatar = avatar };
        child.AddLocalGroup(texts.Get("Pebblecap.Profiles.LocalClassLabel"));
        children.Add(child);
    }
}
