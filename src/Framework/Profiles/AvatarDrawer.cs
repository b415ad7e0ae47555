using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>
/// A side panel for the active profile. A tap on another avatar switches to that profile, the pencil changes the own avatar, and the gear
/// opens the area for adults. Each product supplies its own list of profiles.
/// </summary>
public abstract class AvatarDrawer : Sheet
{
    private const float PanelWide = 468;

    /// <summary>How far the frame of the panel extends beyond the window, on all sides but the right one.</summary>
    private const float HiddenMargin = 80;

    /// <summary>Seconds for which the avatar selection stays open after a choice, to show the new avatar.</summary>
    private const double HappyTime = 0.45;

    private readonly Group choice = new("Choice");
    private IReadOnlyList<ProfileListItem> shown = [];
    private bool showsFaces;

    [Inject] private readonly Screens screens = null!;

    protected AvatarDrawer() : base("Children")
    {
        Page.Holding(new Group("Drawer").FillHeight().Wide(PanelWide).At(Anchor.BottomLeft).FillHeight().Holding(
            new Image("panel") { Solid = true }.Fill(-HiddenMargin, -HiddenMargin, 0, -HiddenMargin),
            choice,
            new Button(icon: "close", clicked: GoBack).At(Anchor.TopLeft, 28, 27)));
    }

    protected Screens Screens => screens;

    protected abstract ProfileListItem ActiveProfile { get; }

    /// <summary>All other profiles, in display order.</summary>
    protected abstract IReadOnlyList<ProfileListItem> OtherProfiles { get; }

    /// <summary>Whether the panel has the gear button that opens the area for adults.</summary>
    protected virtual bool HasSettingsButton => true;

    /// <summary>Whether the panel has the pencil that changes the avatar of the active profile.</summary>
    protected virtual bool CanChangeAvatar => true;

    /// <summary>Switches to the profile with this id.</summary>
    protected abstract void SwitchTo(string id);

    /// <summary>Called when the player opens the avatar selection.</summary>
    protected virtual void OnChoosingAvatar()
    {
    }

    /// <summary>Sets the avatar of the active profile.</summary>
    protected abstract void SetAvatar(string face);

    /// <summary>Opens the area for adults. The panel slides out meanwhile and returns when the task ends.</summary>
    protected abstract Task ShowAdultArea();

    protected override void OnCreated()
    {
        base.OnCreated();
        ShowChildren();
    }

    protected override void Escape() => GoBack();

    protected override async Task AnimateIn() => await Tween(0.25, Ease.QuadOut, t => Slide(1 - t));

    protected override async Task AnimateOut() => await Tween(0.2, Ease.QuadIn, Slide);

    /// <summary>
    /// Updates the list if a profile was added, removed or changed. Otherwise the buttons stay, since the player may be pressing one of
    /// them.
    /// </summary>
    protected void Refresh()
    {
        if (showsFaces || shown.SequenceEqual([ActiveProfile, .. OtherProfiles])) return;
        ReplaceContent();
    }

    /// <summary>Goes from the avatar selection back to the profiles, or closes the panel.</summary>
    private void GoBack()
    {
        if (showsFaces) ReturnTo(ShowChildren);
        else RequestClose();
    }

    private void Slide(float hidden) => Page.Shift = new Vector2(-(PanelWide + 20) * hidden, 0);

    private void ShowChildren()
    {
        showsFaces = false;
        var (own, others) = (ActiveProfile, OtherProfiles);
        shown = [own, .. others];
        var list = new ProfileList(others.Count > 2 ? 108 : 144, SwitchTo);
        // Six small avatars fit without scrolling if there is no settings button below them.
        var below = HasSettingsButton || others.Count > 6 ? 124 : 20;
        Show(own, 184, 196,
            new NameTag { MaxWidth = 184, Scrolls = true, Text = own.Name }.At(Anchor.Top, 28, 290),
            list.Fill(20, 370, 26, below),
            new Pocket(list));
        if (CanChangeAvatar) choice.Add(new Button(icon: "edit", clicked: ChooseFace, name: "choose face").At(Anchor.TopLeft, 358, 274));
        if (HasSettingsButton) choice.Add(new Button(icon: "settings", clicked: () => _ = Run(OpenAdultArea)).At(Anchor.BottomLeft, 28, 27));
        list.Show(others);
    }

    private void ChooseFace()
    {
        OnChoosingAvatar();
        ShowFaces();
    }

    private void ShowFaces()
    {
        showsFaces = true;
        var (own, faces) = (ActiveProfile, new Grid(3, 36) { LineGap = 10, CentresRest = true });
        // A child that can't read knows its sibling by the face.
        var taken = OtherProfiles.Select(other => Avatars.PictureOf(other.Face)).ToHashSet();
        foreach (var face in Avatars.Names.Where(face => face == own.Face || !taken.Contains(Avatars.PictureOf(face))))
            faces.Add(new AvatarButton(face, () => _ = Run(() => SelectAvatar(face)), 98) { IsChosen = face == own.Face });
        Show(own, 140, 138, faces.At(Anchor.Top, 0, 262));
    }

    /// <summary>Replaces the content of the panel by the avatar of the active profile and the given elements below it.</summary>
    private void Show(ProfileListItem own, float ring, float middle, params Element[] others)
    {
        choice.GameObject.ClearChildren();
        var primaryButton = new PrimaryButton(RequestClose, ring, name: "own face") { Portrait = Avatars.PictureOf(own.Face, isHappy: true) };
        choice.Holding(primaryButton.At(Anchor.TopLeft, 262 - ring / 2, middle - ring / 2)).Holding(others);
    }

    private async Task SelectAvatar(string face)
    {
        SetAvatar(face);
        ShowFaces();
        await Seconds(HappyTime);
        ReplaceContent();
    }

    /// <summary>
    /// Shows the profiles without an action of the player. A tap that was meant for the previous content must not switch to another profile.
    /// </summary>
    private void ReplaceContent()
    {
        ShowChildren();
        GameObject.FindBelow<ProfileList>()?.With(new TouchDelay(lastsUntilPause: true));
    }

    private async Task OpenAdultArea()
    {
        _ = DimLayer.FadeTo(0);
        var slideOut = Run(AnimateOut);
        await ShowAdultArea();
        slideOut.Stop();
        ShowChildren();
        _ = DimLayer.FadeTo(1);
        await AnimateIn();
    }

    /// <summary>
    /// The hem and the pocket that cover the ends of a profile list that scrolls, so that avatars slide out of view behind them. Both are
    /// hidden if all profiles fit.
    /// </summary>
    private sealed class Pocket : Group
    {
        private readonly ProfileList list;
        private readonly Image felt = new Image("interface/pocket").Sized(452, 136).At(Anchor.BottomLeft);
        private readonly Image hem = new Image("interface/hem").Sized(452, 44).At(Anchor.TopLeft, 0, 344);

        public Pocket(ProfileList list) : base("Pocket")
        {
            this.list = list;
            Touchable = false;
            this.Fill().Holding(felt, hem);
        }

        protected override void LateUpdate()
        {
            base.LateUpdate();
            (hem.GameObject.Active, felt.GameObject.Active) = (list.HiddenAbove > 0, list.HiddenAbove + list.HiddenBelow > 0);
        }
    }
}
