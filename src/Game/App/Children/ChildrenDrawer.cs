using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Says who plays. A touch on another face lets that child play, the pencil gives the own one another face, and the gear leads
/// grown-ups on.
/// </summary>
public sealed class ChildrenDrawer : Sheet
{
    private const float PanelWide = 468;

    /// <summary>The frame of its board lies outside the window on all sides but the right one.</summary>
    private const float Hidden = 80;

    /// <summary>How long one sees the new face laugh.</summary>
    private const double Joy = 0.45;

    private readonly Group choice = new("Choice");

    [Inject] private readonly ChildCare care = null!;
    [Inject] private readonly CurrentProfile current = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly Screens screens = null!;

    public ChildrenDrawer() : base("Children")
    {
        Page.Holding(new Group("Drawer").FillHeight().Wide(PanelWide).At(Anchor.BottomLeft).FillHeight().Holding(
            new Image("panel") { Solid = true }.Fill(-Hidden, -Hidden, 0, -Hidden),
            choice,
            MakeCross().At(Anchor.TopLeft, 28, 27)));
    }

    private IProfile Child => current.Profile;

    protected override void Created()
    {
        base.Created();
        ShowChildren();
    }

    protected override async Task Come() => await Tween(0.25, Ease.QuadOut, t => Slide(1 - t));

    protected override async Task Go() => await Tween(0.2, Ease.QuadIn, Slide);

    private void Slide(float hidden) => Page.Shift = new Vector2(-(PanelWide + 20) * hidden, 0);

    private void ShowChildren()
    {
        var others = children.Where(child => !child.Equals(Child)).ToArray();
        var list = new ProfileList(others.Length > 2 ? 108 : 144, ChangeTo);
        Show(184, 196,
            new NamePaper { Widest = 184, Glides = true, Text = Child.Nickname }.At(Anchor.Top, 28, 290),
            new Button(icon: "edit", clicked: ShowFaces, name: "choose face").At(Anchor.TopLeft, 358, 274),
            list.Fill(20, 370, 26, 110),
            new Button(icon: "settings", clicked: () => _ = Run(LetGrownUpsIn)).At(Anchor.BottomLeft, 28, 27));
        list.Show([.. others.Select(child => new ListedChild(child.Id, care.FaceOf(child), child.Nickname))]);
    }

    private void ShowFaces()
    {
        var faces = new Grid(3, 36) { LineGap = 10, CentresRest = true };
        foreach (var face in Faces.Names)
            faces.Add(new FaceButton(face, () => _ = Run(() => Wear(face)), 98) { IsChosen = face == care.FaceOf(Child) });
        Show(140, 138, faces.At(Anchor.Top, 0, 262));
    }

    /// <summary>The own face is above, whatever can be chosen below it.</summary>
    private void Show(float ring, float middle, params Element[] others)
    {
        choice.Thing.ClearChildren();
        var own = new Flower(Leave, ring, name: "own face") { Head = Faces.PictureOf(care.FaceOf(Child), isHappy: true) };
        choice.Holding(own.At(Anchor.TopLeft, 262 - ring / 2, middle - ring / 2)).Holding(others);
    }

    private async Task Wear(string face)
    {
        care.GiveFace(Child, face);
        ShowFaces();
        await Seconds(Joy);
        ShowChildren();
    }

    private void ChangeTo(string id)
    {
        if (children.Get(id) is not { } child) return;
        // One choice is enough.
        Page.Touchable = false;
        _ = care.ChangeTo(child);
    }

    /// <summary>It makes room for what is larger, and comes back afterwards.</summary>
    private async Task LetGrownUpsIn()
    {
        _ = Haze.FadeTo(0);
        var going = Run(Go);
        if (await screens.Ask(new NumberWordsGate())) await screens.Show(new ParentsBoard());
        going.Stop();
        ShowChildren();
        _ = Haze.FadeTo(1);
        await Come();
    }
}
