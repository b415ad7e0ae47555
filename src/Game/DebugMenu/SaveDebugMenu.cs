namespace Pawnhollow;

/// <summary>Debug page that saves, reloads and resets the progress, and manages backups.</summary>
public sealed class SaveDebugMenu : DebuggerMenu
{
    [Inject(Optional = true)] private readonly SaveSystem? saveSystem = null;
    [Inject(Optional = true)] private readonly SaveSystemSettings? saveSystemSettings = null;
    [Inject] private readonly CurrentProfile current = null!;
    [Inject] private readonly ProfileFiles files = null!;
    [Inject] private readonly StoryPositionReader reader = null!;

    /// <summary>Whether the player is on a board. Other scenes have no world to save.</summary>
    private bool IsPlaying => saveSystem is not null;

    protected override void OnCreated()
    {
        base.OnCreated();
        var buttons = new Grid(gap: 12, name: "Save") { CellSize = new(270, 60) }.Aligned(Anchor.TopLeft);
        buttons.Add(MakeButton("Load the last save", Load, "load"));
        if (saveSystem is not null && saveSystemSettings is not null)
        {
            buttons.Add(MakeButton("Save now", saveSystem.Save, "save now"));
            buttons.Add(new Row(12, "Saving")
            {
                new Toggle("switch", saveSystemSettings.Enabled, changed: isOn => saveSystemSettings.Enabled = isOn, name: "saving"),
                MakeLabel("Autosave", 20).Sized(150, 40),
            });
        }
        buttons.Add(new TimedButton(completed: Delete, seconds: 1, name: "wipe") { Text = "Hold to reset" });
        Add(MakeScrollable(new Column(16, "Saves") { buttons.FillWidth(), DataDumperView.Make().FillWidth() }.Aligned(Anchor.TopLeft)));
    }

    /// <summary>Restarts the scene from the last save. Disables saving first, so that the current state does not replace it.</summary>
    private void Load()
    {
        if (saveSystem is not null) saveSystem.Enabled = false;
        _ = current.Reopen(Game.Scenes.Active!.Name);
        CloseMenu();
    }

    private void Delete()
    {
        _ = current.Reopen(IsPlaying ? reader.SceneOf(null as Save) : Game.Scenes.Active!.Name, () =>
        {
            files.Use(current.Profile, file => file.Progress.Reset());
            return Task.CompletedTask;
        });
        CloseMenu();
    }
}
