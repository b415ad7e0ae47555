using Pawnhollow.Localisation;
using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>
/// Launch scene. Shows one more character for each step, and the primary button as a closed flower. On the first launch the button opens
/// here and leads over the islands into the story; later launches go on to another scene.
/// </summary>
public sealed class FamilyIntro : SceneTemplate
{
    public override Task Prepare(Game game, IProgress<float> progress) =>
        game.Display.Pictures.Load([.. TitleScenery.Pictures(game), "interface/name"], progress);

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = TitleScenery.Grass;
        var sounds = scene.Services.Get<SoundSettings>();
        var stalk = TitleScenery.MakeStalk().For(one => one.At(Anchor.Bottom, 0, 68), portrait: one => one.At(Anchor.Bottom, 0, 333));
        var (behind, before) = TitleScenery.CreateCharacters();
        scene.Add(TitleScenery.Make([.. behind, stalk, .. before]));
        var splash = new Splash([.. before, .. behind]);
        scene.Add(new GameObject("Splash", splash));
        scene.Add(new Canvas("Start")
        {
            TitleScenery.MakeVines(), TitleScenery.MakeName(),
            splash.PrimaryButton.For(one => one.Sized(184, 184).At(Anchor.Bottom, 0, 212),
                portrait: one => one.Sized(224, 224).At(Anchor.Bottom, 0, 513)),
            new Toggle(icon: "sound", isOn: sounds.Any, changed: isOn => sounds.Any = isOn).At(Anchor.TopRight, 28, 27),
            splash.Links.At(Anchor.Bottom, 0, 20),
        });
    }

    private sealed class Splash : Component
    {
        private const double CharacterInterval = 0.12;

        private readonly CharacterElement[] characters;
        private readonly Row loginLink;
        private int shownCharacters;

        [Inject] private readonly LaunchController launch = null!;
        [Inject] private readonly FamilyNavigator navigator = null!;
        [Inject] private readonly AccountNavigator account = null!;
        [Inject] private readonly FamilyLoginAccessController login = null!;
        [Inject] private readonly PublisherPages pages = null!;
        [Inject] private readonly SceneSystem scenes = null!;
        [Inject] private readonly BackendSettings backend = null!;
        [Inject] private readonly TitleIntroState titleIntroState = null!;

        public Splash(CharacterElement[] characters)
        {
            this.characters = characters;
            PrimaryButton = new PrimaryButton(() => _ = launch.IsFirstTime ? navigator.GoToIslands() : navigator.GoToGame()) { Locked = true };
            loginLink = MakeLink("login", () => account.LogIn(), "interface/icons#profile-ink");
            Links = new Row(36, "For grown-ups") { loginLink };
            Links.GameObject.Active = false;
        }

        public PrimaryButton PrimaryButton { get; }

        public Row Links { get; }

        protected override void OnCreated()
        {
            var addresses = backend.Addresses.Pages;
            foreach (var (text, address) in new[] { ("privacy", addresses.Privacy), ("terms", addresses.Terms) })
            {
                // Without an address there is no page, so no link is shown.
                if (address.Length > 0) Links.Add(MakeLink(text, () => pages.OpenForAdults(address)));
            }
        }

        protected override void OnStarted() => _ = Run(Play);

        protected override void OnDestroyed() => launch.StateChanged -= ShowNextCharacter;

        /// <summary>Creates a link that is as wide as its text in each language.</summary>
        private static Row MakeLink(string text, Func<Task> clicked, string? icon = null)
        {
            var link = new Row(10, text) { new Button("interface/children#line", clicked: () => _ = clicked(), name: text) { IsFree = true }.Fill() };
            if (icon is not null) link.Add(new Image(icon) { Touchable = false }.Sized(26, 26));
            return link.Holding(new Label(fontSize: 24) { Touchable = false }.Localized(text)).Padded(18, 9);
        }

        private async Task Play()
        {
            await EndOfFrame();
            await Until(Game.PuppetRigs.Load([.. characters.Select(characterElement => $"pieces/{characterElement.GameObject.Name}")]));
            launch.StateChanged += ShowNextCharacter;
            await launch.Launch();
            while (shownCharacters < characters.Length)
            {
                ShowNextCharacter(launch.State);
                await RealSeconds(CharacterInterval);
            }
            if (!launch.IsFirstTime)
            {
                titleIntroState.SetPlayed();
                await navigator.ContinueAfterLaunch();
                // If no other scene could be loaded, open the button here, so that the family is not stuck.
                await Until(() => scenes.LoadingQueue.Count == 0);
            }
            PrimaryButton.Locked = false;
            // Also on the first launch an account can be signed in: one without profiles.
            loginLink.GameObject.Active = backend.HasAccounts && !login.HasNamedAccount;
            Links.GameObject.Active = launch.IsFirstTime;
        }

        private void ShowNextCharacter(LaunchState state)
        {
            if (shownCharacters < characters.Length) characters[shownCharacters++].Appear();
        }
    }
}
