using Pawnhollow.Localisation;
using Pawnhollow.Scenes;
using SkiaSharp;

namespace Pawnhollow.Galleries;

/// <summary>
/// Intro of the legacy games: profile name, parent's email address, then the profiles in <see cref="FirstChildrenGallery"/>.
/// </summary>
public sealed class FirstIntroGallery : SceneTemplate
{
    private const int InFront = 10;

    private static readonly SKColor Sea = new(0xa9, 0xd8, 0xe2);

    public override void Install(Container services) => FirstGames.Install(services);

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = Sea;
        scene.Add(new GameObject("Camera", new Camera()));
        var stars = new Particles("effects/star")
        {
            Rate = 3,
            Area = new(14, 8),
            Speed = (0.1f, 0.3f),
            Life = (1.5f, 2.5f),
            Size = (0.3f, 0.7f),
            KeepWhenDone = true,
        };
        var all = new DimLayer { Colour = Sea }.Holding(new GameObjectView(new GameObject("Stars", stars)).At(Anchor.Middle));
        var end = new IntroFlowTransition { CanvasGroup = all, Particles = stars };
        var flow = new FlowController(MakeFlow(), new ParentalGate(() => new GameObject("Gate", new ParentalGateController())));
        flow.FlowEnded += end.Launch;
        scene.Add(new Canvas("Intro", InFront)
        {
            all.With(new SceneLoader { Scene = new SceneField(nameof(FirstChildrenGallery)) }, end).Holding(new Group("Flow").With(flow)),
        });
    }

    /// <summary>
    /// Creates the flow: the profile form, then the parent's form behind a parental gate. If the gate is not passed, the flow returns to
    /// the profile form.
    /// </summary>
    private static StateMachine MakeFlow()
    {
        var child = new FlowState("Child", () => new Group("Child").With(
            new ProfileCreateFlowStateController(MakeProfileMenu), new Localizer { { "EmptyProfileName", "NewProfile.NameMissing" } }).GameObject);
        var parent = new FlowState("Parent", () => new Group("Parent").With(
            new EmailRegistrationFlowStateController(MakeEmailView, "Done"), new Localizer { { "InvalidEmail", "Email.Invalid" } }).GameObject)
        {
            IsParentalGateNeeded = true,
        };
        child.On("FirstProfileCreated", parent);
        parent.On("Done", new StateEnd());
        return new StateMachine("Intro", child, parent);
    }

    private static ProfileMenu MakeProfileMenu()
    {
        var menu = new ProfileMenu
        {
            InvisibleOnStart = true,
            Title = new Label(fontSize: 36).Localized("NewProfile.Name"),
            InputField = new TextField(name: "name") { CharacterLimit = NameValidator.MaxLength },
            AssistModeTitle = new Label(fontSize: 26).Localized("assist-mode"),
            AssistModeBody = Small("Arrows and a compass lead to the next goal."),
            AssistModeText = Small(),
            AssistModeToggle = new Toggle("switch", name: "assist"),
            AssistModeToggle2 = new Toggle("check-box", name: "assist too"),
            ResetButton = new TimedButton("trash", name: "reset"),
            ValidateButton = new Button("answer-gold", name: "validate").Localized("save"),
            ErrorDisplayer = MakeError(out var error),
        };
        Show(menu, "Child form",
            menu.Title, menu.InputField.Sized(460, 72), error,
            new Row(18, "Assist") { menu.AssistModeToggle, new Column(2) { menu.AssistModeTitle, menu.AssistModeBody }, menu.AssistModeToggle2 },
            menu.AssistModeText,
            new Row(30, "Buttons") { menu.ResetButton, menu.ValidateButton });
        menu.RefreshAssistModeLabel(menu.AssistMode);
        return menu;
    }

    private static EmailRegistrationView MakeEmailView()
    {
        var view = new EmailRegistrationView
        {
            InvisibleOnStart = true,
            InputField = new TextField(name: "email").With(new Localizer { { "Hint", "Email.Example" } }),
            NewsletterToggle = new Toggle("switch", name: "newsletter"),
            ValidateButton = new Button("answer-gold", name: "validate").Localized("save"),
            SkipButton = new Button("answer-word", name: "skip").Localized("skip"),
            ErrorDisplayer = MakeError(out var error),
        };
        Show(view, "Parent form",
            new Label(fontSize: 36).Localized("Email.Title"), view.InputField.Sized(460, 72), error,
            new Row(18, "Newsletter") { view.NewsletterToggle, Small().Localized("Email.Newsletter") },
            new Row(30, "Buttons") { view.SkipButton, view.ValidateButton });
        return view;
    }

    private static void Show(View view, string name, params Element[] lines) =>
        new Image("paper", name) { Solid = true }.Sized(760, 520).At(Anchor.Middle).With(view, new GroupViewAnimator())
            .Add(new Column(18, "Lines").Holding(lines).At(Anchor.Middle));

    private static ErrorDisplayer MakeError(out Row row)
    {
        var (sign, words) = (new Image("interface/icons#guide-ink").Sized(30, 30), Small());
        var error = new ErrorDisplayer(words, sign);
        row = new Row(8, "Error") { sign, words }.With(error);
        return error;
    }

    private static Label Small(string text = "") => new(text, 22) { UsesTextFont = true };
}
