using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>Card of a legacy profile. Its buttons call the public methods.</summary>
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

    /// <summary>Deletes by index, because several profiles may have the same name.</summary>
    public void Delete()
    {
        profileManager.DestroyProfile((uint)profileManager.TakeWhile(profile => profile != Profile).Count());
        GameObject.Destroy();
    }

    public void AddSaveSlot() => Profile.AddSaveSlot();

    /// <summary>Deletes the data of a save slot and selects the slot, which stays.</summary>
    public void DeleteSaveSlot(uint index)
    {
        Profile.ChangeSaveSlot(index);
        Profile.CleanCurrentSaveSlot();
    }
}
