/*
 * Collects a name, an age and a face, one step after another, and gives them back as one wish.
 * Created opens the name step. Each step hands Show its content, the step that follows and the one
 * before, and Show ties these to the shared flower and the back button. Name and age outlast their
 * steps, so going back loses neither.
 */
using System.Globalization;
using Pawnhollow.Localisation;

namespace Pawnhollow.Shell;

/// <summary>Asks for a new child in three steps: what it is called, how old it is, and which face it has. The answer is null when nobody is added.</summary>
public sealed class NewChild : Sheet<ChildWish?>
{
    private const int MinAge = 1;
    private const int MaxAge = 115;
    private const int UsualAge = 6;

    /// <summary>From here on one candle stands for all.</summary>
    private const int MostCandles = 12;

    private const float High = 470;

    private readonly Label title = new(fontSize: 40) { SmallestSize = 20 };
    private readonly Group step = new("Step");
    private readonly Flower next = new(ring: 124, name: "next");
    private readonly Flower child = new(ring: 150, name: "new child") { IsBud = true, Touchable = false };
    private readonly NameField name;
    private Action? back;
    /// <summary>
    /// Kept while steps come and go. During typing it may lie outside the limits.
    /// </summary>
    private int age = UsualAge;

    /// <param name="others">What nobody else may be called.</param>
    public NewChild(IEnumerable<string> others) : base("New child", null)
    {
        name = new NameField("", others);
        name.Changed += _ => next.IsBud = !name.IsGood;
        Page.Holding(
            new Group("Paper").Holding(
                new Image("frame-message") { Solid = true }.Fill(),
                title.Sized(640, 56).At(Anchor.Top, 0, 44),
                step.Fill(60, 110, 60, 50),
                next.At(Anchor.BottomRight, -14, -30)).For(
                    one => one.Sized(800, High).At(Anchor.Middle, 120, 0), one => one.Sized(680, High).At(Anchor.Middle, 92, 0),
                    one => one.Sized(640, High).At(Anchor.Middle, 0, 80)),
            child.For(one => one.At(Anchor.Left, 70, 0), one => one.At(Anchor.Left, 36, 0), one => one.At(Anchor.Top, 0, 130)),
            new Button(icon: "back", clicked: GoBack).At(Anchor.TopLeft, 28, 27));
    }

    protected override void Created()
    {
        base.Created();
        AskName();
    }

    protected override void Escape() => GoBack();

    /// <summary>A touch beside it would throw away what was written.</summary>
    protected override void TouchBeside()
    {
    }

    private void GoBack()
    {
        if (back is { } before) before();
        else Leave();
    }

    private void Show(Element content, Action? goOn, Action? goBack)
    {
        // What was written stays for whoever comes back.
        if (name.Thing.IsInScene) name.Thing.Active = false;
        // The name field is spared because it is used again. The copy keeps the loop from walking
        // a list that shrinks under it.
        foreach (var other in step.Thing.Children.Where(one => one != name.Thing).ToArray()) other.Destroy();
        if (content == name && !name.Thing.IsInScene) step.Add(name.At(Anchor.Top, 0, 40).Wide(600));
        else if (content == name) name.Thing.Active = true;
        else step.Add(content);
        back = goBack;
        // One flower serves several steps: with the old action still there, a touch would run
        // both.
        next.RemoveAllClicked();
        // It blooms at once for the next step.
        next.Thing.Active = false;
        next.Thing.Active = goOn is not null;
        if (goOn is null) return;
        next.Clicked += () => _ = Run(async () =>
        {
            // goOn leads to Show, which clears the handlers of this flower, so the touch is left
            // to end first.
            await Frame();
            goOn();
        });
    }

    private void AskName()
    {
        title.Says("new-child-name");
        Show(name, AskAge, null);
        // The age step may have left the shared flower a bud, say for an age of 0; now the name
        // decides again.
        next.IsBud = !name.IsGood;
        name.Select();
    }

    private void AskAge()
    {
        title.Says("new-child-age", name.Value);
        var number = new TextField(Text(age), name: "age") { CharacterLimit = 3 };
        var candles = new Row(6, "Candles");
        // Text that is no number counts as 0, which is below the least age: the field is marked
        // wrong and the cake stays bare.
        number.Changed += text => Set(int.TryParse(text, CultureInfo.InvariantCulture, out var typed) ? typed : 0);
        var cake = new Group("Cake").Sized(312, 170).Holding(
            new Image("interface/family#cake").Sized(312, 118).At(Anchor.Bottom), candles.At(Anchor.Top, 0, 14));
        Show(new Column(18, "Age")
        {
            cake,
            new Row(22, "Years")
            {
                new Button(icon: "minus", clicked: () => Step(-1)), number.Sized(130, 72), new Button(icon: "plus", clicked: () => Step(1)),
            },
        }.At(Anchor.Top), AskFace, AskName);
        // Nothing has been typed yet, so the kept age has to set the candles and the flower once
        // by hand.
        Set(age);

        void Step(int by)
        {
            // Also brings back what was typed too high or low: 999 and a touch on minus gives 115.
            Set(Math.Clamp(age + by, MinAge, MaxAge));
            number.SetQuietly(Text(age));
        }

        void Set(int years)
        {
            age = years;
            next.IsBud = number.IsWrong = years is < MinAge or > MaxAge;
            candles.Thing.ClearChildren();
            // Ages from 1 to 12 get as many candles, 13 and more a single one, 0 and less none.
            for (var i = 0; i < (years > MostCandles ? 1 : years); i++) candles.Add(new Image("interface/family#candle").Sized(16, 48));
        }
    }

    private void AskFace()
    {
        title.Says("new-child-face", name.Value);
        var faces = new Grid(6, 18) { LineGap = 16, CentresRest = true };
        foreach (var face in Faces.Names) faces.Add(new FaceButton(face, () => _ = Run(() => Choose(face)), 98));
        // Without a goOn the flower stays hidden: here a touch on a face is the answer.
        Show(faces.At(Anchor.Top, 0, 10), null, AskAge);
    }

    /// <summary>The flower gets its face, and laughs.</summary>
    private async Task Choose(string face)
    {
        // Keeps a second touch from choosing again before the answer is given.
        Page.Touchable = false;
        child.Head = Faces.PictureOf(face, isHappy: true);
        child.IsBud = false;
        await RealSeconds(0.7);
        Give(new ChildWish(name.Value, age, face));
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
