using System.Globalization;
using System.Numerics;
using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>
/// Asks for a new child in three steps: what it is called, how old it is, and which face it has. It grows meanwhile. The answer is null when no
/// child is added.
/// </summary>
public sealed class NewProfileSheet : Sheet<IProfile?>
{
    private const int UsualAge = 6;

    /// <summary>How long one sees it laugh.</summary>
    private const double Joy = 0.7;

    /// <summary>A button that is held goes on after a moment, so many times a second.</summary>
    private const double Timeout = 0.5;
    private const double Steps = 8;

    private readonly Func<ProfileInput, Task<IProfile?>> make;
    private readonly Label title = new(fontSize: 40) { SmallestSize = 20 };
    private readonly Group paper = new("Paper");
    private readonly Group step = new("Step");
    private readonly PrimaryButton next = new(ring: 124, name: "next");
    private readonly GrowingChild child = new();
    private readonly Button skip = new Button("answer-word", text: "", name: "skip").Localized("skip").Sized(180, 72).At(Anchor.TopRight, 28, 28);
    private readonly NameField name;
    private Action? back;
    private int age;

    [Inject] private readonly LaunchSettings settings = null!;

    /// <param name="others">The names of the other children, which are taken.</param>
    /// <param name="make">Adds the child. When that does not work, it has said so, and what was written stays.</param>
    public NewProfileSheet(IEnumerable<string> others, Func<ProfileInput, Task<IProfile?>> make) : base("New child", null)
    {
        this.make = make;
        name = new NameField("", others);
        name.Changed += _ => next.IsClosed = !name.IsGood;
        name.WhenEntered(next);
        paper.Holding(new Image("frame-message") { Solid = true }.Fill(), title.High(56).At(Anchor.Top, 0, 52).FillWidth(60, 60), step.Fill(0, 128, 0, 30),
            next.For(one => one.At(Anchor.BottomRight, -12, -36), one => one.At(Anchor.BottomRight, -12, -76), one => one.At(Anchor.BottomRight, 16, -36)));
        Page.Holding(
            TitleScenery.MakeSheet(), new DimLayer().Faded(0.5f),
            child.For(one => one.Scaled(1).At(Anchor.BottomLeft, 44, 90), one => one.Scaled(0.8f).At(Anchor.BottomLeft, -16, 90),
                one => one.Scaled(1).At(Anchor.Bottom, 0, 60)),
            paper, new Button(icon: "back", clicked: GoBack).At(Anchor.TopLeft, 28, 27), skip);
        skip.GameObject.Active = false;
    }

    /// <summary>Lets the family play without all that. It gives none when the parent does not want to wait for a child.</summary>
    public Func<Task<IProfile?>>? Skip { get; init; }

    protected override void OnCreated()
    {
        base.OnCreated();
        age = Math.Clamp(UsualAge, settings.MinAge, settings.MaxAge);
        skip.GameObject.Active = Skip is not null;
        skip.Clicked += () => _ = Run(async () =>
        {
            // A second touch does not make a second child.
            Page.Touchable = false;
            try
            {
                if (await Skip!() is { } found) CloseWith(found);
            }
            finally
            {
                Page.Touchable = true;
            }
        });
    }

    protected override Task AnimateIn()
    {
        AskName();
        return base.AnimateIn();
    }

    /// <summary>Not while the child is being added.</summary>
    protected override void Escape()
    {
        if (Page.Touchable) GoBack();
    }

    /// <summary>A touch beside it would throw away what was written.</summary>
    protected override void TouchBeside()
    {
    }

    private void GoBack()
    {
        if (back is { } before) before();
        else RequestClose();
    }

    private void Show(int number, float high, Element content, Action? goOn, Action? goBack)
    {
        child.Grow(number);
        paper.For(one => one.Sized(800, high).At(Anchor.Top, 140, 112), one => one.Sized(620, high).At(Anchor.Top, 112, 112),
            one => one.Sized(664, number == 0 ? high : 672).At(Anchor.Top, 0, 132));
        // What was written stays for a parent who comes back.
        if (name.GameObject.IsInScene) name.GameObject.Active = false;
        foreach (var other in step.GameObject.Children.Where(one => one != name.GameObject).ToArray()) other.Destroy();
        if (content == name && name.GameObject.IsInScene) name.GameObject.Active = true;
        else step.Add(content);
        back = goBack;
        next.RemoveAllClicked();
        // It blooms at once for the next step.
        next.GameObject.Active = false;
        next.GameObject.Active = goOn is not null;
        if (goOn is null) return;
        next.Clicked += () => _ = Run(async () =>
        {
            await Frame();
            goOn();
        });
    }

    private void AskName()
    {
        title.Localized("new-child-name");
        Show(0, 380, name.For(one => one.Wide(640).At(Anchor.Top, 0, 22), one => one.Wide(520).At(Anchor.Top, 0, 22), one => one.Wide(560).At(Anchor.Top, 0, 22)), AskAge, null);
        next.IsClosed = !name.IsGood;
        name.Select();
    }

    private void AskAge()
    {
        title.Localized("new-child-age", name.Value);
        var (cake, number) = (new BirthdayCake(), new TextField(Text(age), name: "age") { CharacterLimit = 3, FontSize = 40, IsCentred = true });
        number.Changed += text => Set(int.TryParse(text, CultureInfo.InvariantCulture, out var typed) ? typed : 0);
        number.WhenEntered(next);
        var (minus, plus) = (new Button(icon: "minus", clicked: () => Step(-1)), new Button(icon: "plus", clicked: () => Step(1)));
        Show(1, 480, new Group("Age").Holding(
            cake.At(Anchor.Top, 0, -10),
            new Row(16, "Years") { minus, number.Sized(136, 76), plus }.At(Anchor.Top, 0, 228)), AskFace, AskName);
        Set(age);
        _ = minus.Run(() => GoOn(minus, () => Step(-1)));
        _ = plus.Run(() => GoOn(plus, () => Step(1)));

        void Step(int by)
        {
            Set(Math.Clamp(age + by, settings.MinAge, settings.MaxAge));
            number.SetQuietly(Text(age));
        }

        void Set(int years)
        {
            age = years;
            next.IsClosed = number.IsWrong = !settings.IsValidAge(years);
            cake.Years = years;
        }
    }

    private static async Task GoOn(Button button, Action act)
    {
        while (true)
        {
            await Until(() => button.Touches.IsHeld);
            await RealSeconds(Timeout);
            while (button.Touches.IsHeld)
            {
                act();
                await RealSeconds(1 / Steps);
            }
        }
    }

    private void AskFace()
    {
        title.Localized("new-child-face", name.Value);
        var faces = new Grid { CentresRest = true };
        foreach (var face in Avatars.Names) faces.Add(new AvatarButton(face, () => _ = Run(() => Choose(face))));
        Show(2, 480, faces.For(one => Lined(one, 6, 108, 26).At(Anchor.Top, 0, 16), one => Lined(one, 4, 94, 6).At(Anchor.Top, 0, -10),
            one => Lined(one, 4, 120, 20).At(Anchor.Top, 0, 40)), null, AskAge);
    }

    private static Grid Lined(Grid faces, int columns, float ring, float between)
    {
        (faces.Columns, faces.CellSize, faces.Gap, faces.LineGap) = (columns, new Vector2(ring, ring * 1.03f), 14, between);
        return faces;
    }

    /// <summary>The flower gets its face, and laughs. Should it take longer, it waits as a bud.</summary>
    private async Task Choose(string face)
    {
        Page.Touchable = false;
        child.Bloom(face);
        var work = Run(() => make(new ProfileInput(name.Value, age, face)));
        try
        {
            await RealSeconds(Joy);
            if (work.IsRunning) child.Bloom(null);
            if (await work is { } made) CloseWith(made);
            child.Bloom(null);
        }
        finally
        {
            Page.Touchable = true;
        }
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
