using Pawnhollow.Localisation;

namespace Pawnhollow.School;

/// <summary>Notice in the main menu that there is a newer version. Its button is locked while the teacher tools are locked.</summary>
public sealed class UpdateNotice : Group
{
    private readonly Button button;
    private readonly Image badge = new("sign-new") { Touchable = false, IsFree = true };

    [Inject] private readonly TeacherMode teacherMode = null!;
    [Inject] private readonly AppVersionManager versions = null!;
    [Inject] private readonly AppUpdateNotifier notifier = null!;
    [Inject] private readonly Screens screens = null!;

    public UpdateNotice() : base("Update")
    {
        button = new Button(icon: "download", clicked: () => _ = Run(ShowUpdate), name: "new version");
        this.Holding(Drawn.WithLabel(button, "Pebblecap.MainMenu.New").Holding(badge.At(Anchor.Top, 34, -14)).At(Anchor.TopLeft));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        teacherMode.TeacherModeChanged += Refresh;
        versions.NewRelease += Refresh;
        Refresh();
        _ = Run(versions.Refresh);
    }

    protected override void OnDestroyed()
    {
        teacherMode.TeacherModeChanged -= Refresh;
        versions.NewRelease -= Refresh;
    }

    private void Refresh(Version version) => Refresh();

    private void Refresh(bool isOpen) => Refresh();

    private void Refresh()
    {
        (Opacity, Touchable) = notifier.IsUpToDate ? (0, false) : (1, true);
        button.Locked = !teacherMode.Active;
        badge.Opacity = notifier.IsSeen ? 0 : 1;
    }

    private async Task ShowUpdate()
    {
        notifier.MarkSeen();
        Refresh();
        const string Texts = "Pebblecap.AppUpdateNotifier.UpdateAvailable.";
        await screens.Ask(new Question(Texts + "Message", versions.LatestVersion)
        {
            Title = Texts + "Title",
            Yes = "Pebblecap.Accept",
            Characters = ["queen", "pawn"],
        });
        await versions.Refresh();
    }
}
