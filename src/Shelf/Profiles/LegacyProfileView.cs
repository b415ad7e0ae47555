using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>A card with a child of the first games, and what can be done with it. Its buttons call what they are for.</summary>
public class LegacyProfileView : Component
{
    private LegacyProfileManager profileManager = null!;

    public required Label NameField { get; init; }

    public required Label CreationDate { get; init; }

    public LegacyProfile Profile { get; private set; } = null!;

    public virtual void Init(LegacyProfileManager manager, LegacyProfile profile)
    {
        (profileManager, Profile) = (manager, profile);
        NameField.Text = profile.Name;
        CreationDate.Text = profile.CreationDate.ToString(CultureInfo.CurrentCulture);
    }

    public void Rename(string name) => Profile.Rename(name);

    /// <summary>This child, and none of the others who have its name.</summary>
    public void Delete()
    {
        profileManager.DestroyProfile((uint)profileManager.TakeWhile(profile => profile != Profile).Count());
        GameObject.Destroy();
    }

    public void AddSaveSlot() => Profile.AddSaveSlot();

    /// <summary>Empties a place, which stays and is used from then on.</summary>
    public void DeleteSaveSlot(uint index)
    {
        Profile.ChangeSaveSlot(index);
        Profile.CleanCurrentSaveSlot();
    }
}
