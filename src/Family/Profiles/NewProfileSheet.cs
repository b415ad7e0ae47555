using System.Globalization;
using System.Numerics;
using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>
/// Asks for name, age and avatar of a new profile in three steps, while a plant grows beside the form. Returns null if no profile is added.
/// </summary>
public sealed class NewProfileSheet : Sheet<IProfile?>
{
    private const int DefaultAge = 6;

    /// <summary>Least time for which the laughing avatar is shown, in seconds.</summary>
    private const double MinSmileTime = 0.7;

    /// <summary>Delay before a held button repeats, in seconds.</summary>
    private const double RepeatDelay = 0.5;
    private const double RepeatsPerSecond = 8;

    private readonly Func<ProfileInput, Task<IProfile?>> create;
    private readonly Label title = new(fontSize: 40) { SmallestSize = 20 };
    private readonly Group paper = new("Paper");
    private readonly Group step = new("Step");
    private readonly PrimaryButton next = new(ring: 124, name: "next");
    private readonly GrowingChild child = new();
    private readonly NameField name;
    private Action? back;
    private int age;

    [Inject] private readonly LaunchSettings settings = null!;

    /// <param name="others">Names that are taken.</param>
    /// <param name="create">Adds the profile. Returns null after an error, which it has explained; then the input stays.</param>
    public NewProfileSheet(IEnumerable<string> others, Func<ProfileInput, Task<IProfile?>> create) : base("New child", null)
    {
        this.create = create;
        name = new NameField("", others);
        name.Changed += _ => next.Locked = !name.IsValid;
        name.WhenEntered(next);
        paper.Holding(new Image("frame-message") { Solid = true }.Fill(), title.High(56).At(Anchor.Top, 0, 52).FillWidth(60, 60), step.Fill(0, 128, 0, 30),
            next.For(one => one.At(Anchor.BottomRight, -12, -36), one => one.At(Anchor.BottomRight, -12, -76), one => one.At(Anchor.BottomRight, 16, -36)));
        Page.Holding(
            TitleScenery.MakeSheet(), new DimLayer().Faded(0.5f),
            child.For(one => one.Scaled(1).At(Anchor.BottomLeft, 44, 90), one => one.Scaled(0.8f).At(Anchor.BottomLeft, -16, 90),
                one => one.Scaled(1).At(Anchor.Bottom, 0, 60)),
            paper, new Button(icon: "back", clicked: GoBack).At(Anchor.TopLeft, 28, 27));
    }

    /// <summary>Name of the account that the profile joins; null to show none. It may be that of a visitor who has forgotten to log out.</summary>
    public string? Account { get; init; }

    /// <summary>
    /// Called when the parent skips the form. Returns a profile that can play at once, or null if the parent has to choose one. If this is not set,
    /// the form has no button to skip it.
    /// </summary>
    public Func<Task<IProfile?>>? Skip { get; init; }

    protected override void OnCreated()
    {
        base.OnCreated();
        age = Math.Clamp(DefaultAge, settings.MinAge, settings.MaxAge);
        if (Account is not null)
        {
            name.Add(new Label(fontSize: 24) { UsesTextFont = true, SmallestSize = 16 }.Localized("NewProfile.Account", Account).Sized(520, 34)
                .At(Anchor.Bottom, 0, -48));
        }
        if (Skip is null) return;
        Page.Add(new Button("answer-word", text: "", clicked: () => _ = Run(async () => CloseWith(await Skip())), name: "skip").Localized("skip")
            .Sized(180, 72).At(Anchor.TopRight, 28, 28));
    }

    protected override Task AnimateIn()
    {
        AskName();
        return base.AnimateIn();
    }

    /// <summary>Ignored while the profile is being added.</summary>
    protected override void Escape()
    {
        if (Page.Touchable) GoBack();
    }

    /// <summary>Does nothing, because closing the form would discard the input.</summary>
    protected override void OnTapOutside()
    {
    }

    private void GoBack()
    {
        if (back is { } before) ReturnTo(before);
        else RequestClose();
    }

    private void Show(int number, float height, Element content, Action? goOn, Action? goBack)
    {
        child.Grow(number);
        paper.For(one => one.Sized(800, height).At(Anchor.Top, 140, 112), one => one.Sized(620, height).At(Anchor.Top, 112, 112),
            one => one.Sized(664, number == 0 ? height : 672).At(Anchor.Top, 0, 132));
        // Keep the name field, so that the input is still there when the parent comes back.
        if (name.GameObject.IsInScene) name.GameObject.Active = false;
        foreach (var other in step.GameObject.Children.Where(one => one != name.GameObject).ToArray()) other.Destroy();
        if (content == name && name.GameObject.IsInScene) name.GameObject.Active = true;
        else step.Add(content);
        back = goBack;
        next.RemoveAllClicked();
        // After a tap the button stays closed for a moment. Reactivating it ends that, so that it opens at once for the next step.
        next.GameObject.Active = false;
        next.GameObject.Active = goOn is not null;
        // Nobody has read the new step yet, so the second tap of a double tap must not answer it.
        next.With(new TouchDelay());
        if (goOn is null) return;
        next.Clicked += () => _ = Run(async () =>
        {
            await Frame();
            goOn();
        });
    }

    private void AskName()
    {
        title.Localized("NewProfile.Name");
        Show(0, Account is null ? 380 : 430, name.For(one => one.Wide(640).At(Anchor.Top, 0, 22), one => one.Wide(520).At(Anchor.Top, 0, 22),
            one => one.Wide(560).At(Anchor.Top, 0, 22)), AskAge, null);
        next.Locked = !name.IsValid;
        name.Select();
    }

    private void AskAge()
    {
        title.Localized("NewProfile.Age", name.Value);
        var cake = new BirthdayCake();
        var number = new TextField(Text(age), name: "age") { CharacterLimit = 3, PrefersDigits = true, FontSize = 40, IsCentred = true };
        number.Changed += text => Set(int.TryParse(text, CultureInfo.InvariantCulture, out var typed) ? typed : 0);
        number.WhenEntered(next);
        number.SelectWhenTapped();
        var (minus, plus) = (new Button(icon: "minus"), new Button(icon: "plus"));
        Show(1, 480, new Group("Age").Holding(
            cake.At(Anchor.Top, 0, -10),
            new Row(16, "Years") { minus, number.Sized(136, 76), plus }.At(Anchor.Top, 0, 228)), AskFace, AskName);
        Set(age);
        // On a touch screen, the on-screen keyboard would cover the number and its buttons.
        if (Game.Input.HasMouse) number.Select();
        _ = minus.Run(() => RepeatWhileHeld(minus, () => Step(-1)));
        _ = plus.Run(() => RepeatWhileHeld(plus, () => Step(1)));

        void Step(int by)
        {
            Set(Math.Clamp(age + by, settings.MinAge, settings.MaxAge));
            number.SetQuietly(Text(age));
        }

        void Set(int years)
        {
            age = years;
            next.Locked = number.IsInvalid = !settings.IsValidAge(years);
            cake.Years = years;
        }
    }

    /// <summary>Runs the action for each click on the button, and repeatedly while it is held. Pauses while the pointer is not on it.</summary>
    private static async Task RepeatWhileHeld(Button button, Action act)
    {
        var hasRepeated = false;
        // The end of a long press is a click, too. It must not change the number that the parent has waited for.
        button.Clicked += () =>
        {
            if (!hasRepeated) act();
        };
        while (true)
        {
            await Until(() => button.TouchArea.IsHeld);
            // Stop at each release. Otherwise, taps at a steady pace would count as one long press.
            for (var wait = RepeatDelay; !await Until(() => !button.TouchArea.IsHeld, wait); wait = 1 / RepeatsPerSecond)
            {
                if (!button.TouchArea.IsHovered) continue;
                hasRepeated = true;
                act();
            }
            hasRepeated = false;
        }
    }

    private void AskFace()
    {
        title.Localized("NewProfile.Avatar", name.Value);
        var faces = new Grid { CentresRest = true };
        foreach (var face in Avatars.Names) faces.Add(new AvatarButton(face, () => _ = Run(() => Choose(face))));
        Show(2, 480, faces.For(one => Arrange(one, 6, 108, 26).At(Anchor.Top, 0, 16), one => Arrange(one, 4, 94, 6).At(Anchor.Top, 0, -10),
            one => Arrange(one, 4, 120, 20).At(Anchor.Top, 0, 40)), null, AskAge);
    }

    private static Grid Arrange(Grid faces, int columns, float ring, float between)
    {
        (faces.Columns, faces.CellSize, faces.Gap, faces.LineGap) = (columns, new Vector2(ring, ring * 1.03f), 14, between);
        return faces;
    }

    /// <summary>
    /// Shows the avatar in the flower while the profile is added. If that takes longer, the flower closes until it is done.
    /// </summary>
    private async Task Choose(string face)
    {
        Page.Touchable = false;
        child.Bloom(face);
        var work = Run(() => create(new ProfileInput(name.Value, age, face)));
        try
        {
            await RealSeconds(MinSmileTime);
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
