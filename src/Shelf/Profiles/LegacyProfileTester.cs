namespace Pawnhollow.Shelf;

/// <summary>Test screen for legacy profiles. Its buttons call the public methods; each call refreshes the display.</summary>
public sealed class LegacyProfileTester : Component
{
    private const uint SlotsOfNewProfile = 3;
    private const int SlotsDisplayed = 4;

    [Inject] private readonly LegacyProfileManager profileManager = null!;

    /// <summary>Shows the active profile.</summary>
    public required Label SaveSlotLabel { get; init; }

    /// <summary>Shows the value stored in the current save slot, and edits it.</summary>
    public required TextField DataSaved { get; init; }

    /// <summary>Storage key of the value that <see cref="DataSaved"/> shows and edits.</summary>
    public string Key { get; init; } = "TestValue";

    /// <summary>
    /// One element per profile. Its children are the save slots, each with an "empty" overlay as its last child, and then such an overlay
    /// for the whole profile.
    /// </summary>
    public required IReadOnlyList<Element> ProfilesDisplayed { get; init; }

    public event Action? Refreshed;

    private LegacyProfile Current => profileManager.CurrentProfile ?? throw new LegacyProfileException("No profile is active.");

    public void CreateProfile() => Do(() => profileManager.CreateProfile($"PROFILE{profileManager.ProfileCount}", SlotsOfNewProfile));

    public void RemoveProfileAt(uint index) => Do(() => profileManager.DestroyProfile(index));

    public void AddSaveSlotOnCurrentProfile() => Do(() => Current.AddSaveSlot());

    public void RemoveSaveSlotOnCurrentProfile(uint index) => Do(() => Current.RemoveSaveSlotAt(index));

    public void LoadProfile(uint index) => Do(() => profileManager.ChangeProfile(index));

    public void LoadSaveSlotOnCurrentProfile(uint index) => Do(() => Current.ChangeSaveSlot(index));

    public void Save() => Do(() => Current.Store<object>(Key, DataSaved.Value));

    public void Refresh()
    {
        Game.Log.Info("Refreshing");
        var profiles = profileManager.ToArray();
        for (var i = 0; i < ProfilesDisplayed.Count; i++)
        {
            var place = ProfilesDisplayed[i].GameObject;
            place.Children[^1].Active = i >= profiles.Length;
            if (i >= profiles.Length) continue;
            for (var slot = 0; slot < SlotsDisplayed; slot++) place.Children[slot].Children[^1].Active = slot >= profiles[i].SaveSlotCount;
        }
        var current = profileManager.CurrentProfile;
        SaveSlotLabel.Text = $"Current profile {current?.ToString() ?? "NONE"} have data: ";
        DataSaved.Value = current?.CurrentSlot is not null && current.HasKey(Key) ? current.Read<string>(Key) ?? "" : "Not valid";
        Refreshed.Raise();
    }

    protected override void OnStarted() => _ = Run(async () =>
    {
        await EndOfFrame();
        Refresh();
    });

    private void Do(Action action)
    {
        action();
        Refresh();
    }
}
