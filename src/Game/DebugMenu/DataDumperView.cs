/*
 * Shows the backups in a column: the entry for a new one on top, then a row for each backup, and
 * the folder path at the end. Rows are not updated in place: RefreshButtons destroys all below the
 * entry and builds them again from the dumper. Creating and viewing call it directly, while
 * deleting reaches it through the dumper's DataDeleted event.
 */
using System.Globalization;

namespace Pawnhollow;

/// <summary>Lists the backups. Each can be viewed, restored and deleted.</summary>
public sealed class DataDumperView : Component
{
    private readonly TextField name = new(name: "backup name") { Hint = "New backup", CharacterLimit = 60 };
    /// <summary>
    /// Name of the backup whose keys are listed, or empty for none. A name outlives the rebuilding
    /// of the rows, unlike a reference to one.
    /// </summary>
    private string viewed = "";

    [Self] private readonly Column rows = null!;
    [Inject] private readonly DataPersistenceDumper dumper = null!;

    public static Column Make() => new Column(8, "Backups").Aligned(Anchor.TopLeft).With(new DataDumperView());

    protected override void OnCreated()
    {
        name.WhenEntered(Keep);
        var entry = new Grid(gap: 12, name: "New backup") { CellSize = new(318, 60) }.Aligned(Anchor.TopLeft);
        rows.Add(entry.FillWidth());
        entry.Add(name);
        entry.Add(new Button("answer-gold", text: "Create a backup", clicked: Keep, name: "keep") { FontSize = 22 });
        dumper.DataDeleted += RefreshButtons;
        RefreshButtons();
    }

    /// <summary>
    /// Without this, the dumper would go on calling a view whose rows are gone.
    /// </summary>
    protected override void OnDestroyed() => dumper.DataDeleted -= RefreshButtons;

    private static Label Say(string text) => new(text, 17) { UsesTextFont = true, Align = TextAlign.Left, Touchable = false };

    private string Describe(Backup backup) => backup.Data is { } data
        ? $"{backup.Name}\n{data.TimeStamp.ToLocalTime().ToString("g", CultureInfo.CurrentCulture)}"
            + (dumper.IsOfMissingProfile(data) ? $", of profile {dumper.ProfileIdOf(data)}, which is not on this device" : "")
        : $"{backup.Name}.txt can't be read: {backup.Problem}";

    private void Keep()
    {
        // Trimming comes first because a name can't begin with a blank: " test" is kept as "test".
        // DumpAndSave throws on a bad name, so it is checked here.
        var wanted = name.Value.Trim();
        name.IsInvalid = !DataPersistenceDumper.IsName(wanted);
        if (name.IsInvalid)
        {
            _ = name.Shake();
            return;
        }
        dumper.DumpAndSave(wanted);
        name.SetQuietly("");
        RefreshButtons();
    }

    private void RefreshButtons(string deleted) => RefreshButtons();

    private void RefreshButtons()
    {
        // Skipping the first element keeps the entry row and what is typed there. The array is a
        // copy, so destroying rows can't disturb the loop.
        foreach (var old in rows.Elements.Skip(1).ToArray()) old.GameObject.Destroy();
        foreach (var backup in dumper.GetBackups())
        {
            rows.Add(MakeRow(backup).High(58).FillWidth());
            if (backup.Name == viewed && backup.Data is { } data) rows.Add(Say(string.Join(", ", data.Data.Keys)).FillWidth());
        }
        rows.Add(Say(dumper.Path).FillWidth());
    }

    private Group MakeRow(Backup backup)
    {
        var title = new Button("interface/children#line", clicked: () => View(backup), name: $"view {backup.Name}");
        title.Add(new Label(Describe(backup), 20)
        {
            UsesTextFont = true,
            Align = TextAlign.Left,
            SmallestSize = 11,
            Touchable = false,
        }.Fill(16, 4, 10, 8));
        var delete = new TimedButton(completed: () => dumper.DeleteData(backup), seconds: 0.7, name: $"delete {backup.Name}") { Text = "Delete" };
        // An unreadable backup has only the delete button, so the title leaves 130 free. Otherwise
        // it leaves 262 for two buttons of 122 and the gaps.
        var row = new Group(backup.Name).Holding(title.Fill(0, 0, backup.Data is null ? 130 : 262, 0), delete.Sized(122, 56).At(Anchor.Right));
        if (backup.Data is { } data)
        {
            // Replacing another profile's data takes a timed press, as deleting does.
            Element restore = dumper.IsOfMissingProfile(data)
                ? new TimedButton(completed: () => Restore(data), seconds: 0.7, name: $"restore {backup.Name}") { Text = "Replace" }
                : new Button("answer-gold", text: "Restore", clicked: () => Restore(data), name: $"restore {backup.Name}") { FontSize = 20 };
            row.Add(restore.Sized(122, 56).At(Anchor.Right, 130));
        }
        return row;
    }

    private void View(Backup backup)
    {
        // A second click on the same backup hides its keys. A click on another moves the list
        // there.
        viewed = viewed == backup.Name ? "" : backup.Name;
        RefreshButtons();
    }

    private void Restore(DataDumped data)
    {
        // LoadData parses all values before it returns, so an unreadable one throws here and the
        // menu stays open. The reload itself isn't awaited.
        _ = dumper.LoadData(data);
        GameObject.FindAbove<DebugModeMenu>()?.Close();
    }
}
