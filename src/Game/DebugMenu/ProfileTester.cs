using System.Globalization;

namespace Pawnhollow;

/// <summary>Debug page that creates, activates and deletes profiles on this device, without the adult gate.</summary>
public sealed class ProfileTester : DebuggerMenu
{
    [Inject] private readonly LocalProfileEditor editor = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly CurrentProfile current = null!;
    [Inject] private readonly IAppContextServiceLayer layer = null!;

    /// <summary>Whether the page can add profiles. The lists of school and family can't store those of <see cref="LocalProfileEditor"/>.</summary>
    private bool CanAdd => !layer.UsesExternalProfile;

    protected override void OnCreated()
    {
        base.OnCreated();
        var lines = new Column(10, "Profiles").Aligned(Anchor.TopLeft);
        foreach (var child in children)
        {
            var isPlaying = child.Equals(current.Profile);
            var play = MakeButton("Play", () => Activate(child), $"play {child.Id}");
            play.Locked = isPlaying;
            var delete = MakeButton("Delete", () => Remove(child), $"remove {child.Id}");
            // A new profile would replace the last one.
            delete.Locked = !CanAdd && children.Count == 1;
            lines.Add(MakeRow($"{(child.Nickname.Length > 0 ? child.Nickname : "without a name")}, {child.Id}", play, delete));
        }
        if (CanAdd && !editor.IsFull) lines.Add(MakeButton("New child", CreateProfile, "new profile").Wide(260));
        Add(MakeScrollable(lines));
    }

    private void CreateProfile()
    {
        editor.Add("PROFILE" + children.Count.ToString(CultureInfo.InvariantCulture));
        Refresh();
    }

    private void Activate(IProfile child)
    {
        _ = editor.SwitchTo(child);
        CloseMenu();
    }

    private void Remove(IProfile child)
    {
        var isPlaying = child.Equals(current.Profile);
        editor.Delete(child);
        if (isPlaying) CloseMenu();
        else Refresh();
    }
}
