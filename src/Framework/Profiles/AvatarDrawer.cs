using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>
/// A drawer that says who plays. A touch on another face lets that child play, the pencil gives the own one another face, and the gear
/// leads grown-ups on. Each product says who the children are.
/// </summary>
public abstract class AvatarDrawer : Sheet
{
    private const float PanelWide = 468;

    /// <summary>The frame of its board lies outside the window on all sides but the right one.</summary>
    private const float Hidden = 80;

    /// <summary>How long one sees the new face laugh.</summary>
    private const double Joy = 0.45;

    private readonly Group choice = new("Choice");
    private IReadOnlyList<ProfileListItem> shown = [];
    private bool showsFaces;

    [Inject] private readonly Screens screens = null!;

    protected AvatarDrawer() : base("Children")
    {
        Page.Holding(new Group("Drawer").FillHeight().Wide(PanelWide).At(Anchor.BottomLeft).FillHeight().Holding(
            new Image("panel") { Solid = true }.Fill(-Hidden, -Hidden, 0, -Hidden),
            choice,
            new Button(icon: "close", clicked: GoBack).At(Anchor.TopLeft, 28, 27)));
    }

    protected Screens Screens => screens;

    /// <summary>Who plays.</summary>
    protected abstract ProfileListItem Own { get; }

    /// <summary>All others, in their order.</summary>
    protected abstract IReadOnlyList<ProfileListItem> Others { get; }

    /// <summary>Whether grown-ups go on from here.</summary>
    protected virtual bool HasGear => true;

    /// <summary>Lets the child with this id play.</summary>
    protected abstract void ChangeTo(string id);

    /// <summary>The user wants to see all faces.</summary>
    protected virtual void Choosing()
    {
    }

    /// <summary>Gives the one who plays this face.</summary>
    protected abstract void GiveFace(string face);

    /// <summary>What the gear opens. The drawer has made room, and comes back afterwards.</summary>
    protected abstract Task LetGrownUpsIn();

    protected override void OnCreated()
    {
        base.OnCreated();
        ShowChildren();
    }

    protected override void Escape() => GoBack();

    protected override async Task AnimateIn() => await Tween(0.25, Ease.QuadOut, t => Slide(1 - t));

    protected override async Task AnimateOut() => await Tween(0.2, Ease.QuadIn, Slide);

    /// <summary>A child may have come, gone or changed. Otherwise nothing moves: a finger may lie on one of them just now.</summary>
    protected void Refresh()
    {
        if (!showsFaces && !shown.SequenceEqual([Own, .. Others])) ShowChildren();
    }

    /// <summary>From the faces to the children, and from there to the game.</summary>
    private void GoBack()
    {
        if (showsFaces) ShowChildren();
        else RequestClose();
    }

    private void Slide(float hidden) => Page.Shift = new Vector2(-(PanelWide + 20) * hidden, 0);

    private void ShowChildren()
    {
        showsFaces = false;
        var (own, others) = (Own, Others);
        shown = [own, .. others];
        var list = new ProfileList(others.Count > 2 ? 108 : 144, ChangeTo);
        Show(own, 184, 196,
            new NameTag { Widest = 184, Glides = true, Text = own.Name }.At(Anchor.Top, 28, 290),
            new Button(icon: "edit", clicked: ChooseFace, name: "choose face").At(Anchor.TopLeft, 358, 274),
            list.Fill(20, 370, 26, 124),
            new Pocket(list));
        if (HasGear) choice.Add(new Button(icon: "settings", clicked: () => _ = Run(MakeRoom)).At(Anchor.BottomLeft, 28, 27));
        list.Show(others);
    }

    private void ChooseFace()
    {
        Choosing();
        ShowFaces();
    }

    private void ShowFaces()
    {
        showsFaces = true;
        var (own, faces) = (Own, new Grid(3, 36) { LineGap = 10, CentresRest = true });
        foreach (var face in Avatars.Names)
            faces.Add(new AvatarButton(face, () => _ = Run(() => TryOn(face)), 98) { IsChosen = face == own.Face });
        Show(own, 140, 138, faces.At(Anchor.Top, 0, 262));
    }

    /// <summary>Shows the face of the child who plays, and below it what can be chosen.</summary>
    private void Show(ProfileListItem own, float ring, float middle, params Element[] others)
    {
        choice.GameObject.ClearChildren();
        var primaryButton = new PrimaryButton(RequestClose, ring, name: "own face") { Portrait = Avatars.PictureOf(own.Face, isHappy: true) };
        choice.Holding(primaryButton.At(Anchor.TopLeft, 262 - ring / 2, middle - ring / 2)).Holding(others);
    }

    private async Task TryOn(string face)
    {
        GiveFace(face);
        ShowFaces();
        await Seconds(Joy);
        ShowChildren();
    }

    private async Task MakeRoom()
    {
        _ = DimLayer.FadeTo(0);
        var going = Run(AnimateOut);
        await LetGrownUpsIn();
        going.Stop();
        ShowChildren();
        _ = DimLayer.FadeTo(1);
        await AnimateIn();
    }

    /// <summary>
    /// The hem and the pocket at the ends of a list of children that has to be scrolled: those who find no room in it look out from behind
    /// them. Without such children there is neither.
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
            (hem.GameObject.Active, felt.GameObject.Active) = (list.Above > 0, list.Above + list.Below > 0);
        }
    }
}
