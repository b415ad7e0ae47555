using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>The title screen: characters on a lawn, and one primary button that starts the story.</summary>
public sealed class Title : SceneTemplate
{
    /// <summary>Pictures to load before the title becomes visible.</summary>
    private static readonly string[] InitialPictures =
    [
        .. new[] { "shadow", "leaves", "petals", "lip", "disc", "sign" }.Select(part => $"interface/kit#bloom-rest-{part}"),
        "interface/name", "interface/kit#round-button-rest", "interface/icons#sound",
        // All avatars are in one drawing, so any of them loads it.
        "interface/children#face-ring-rest", Avatars.PictureOf(null),
    ];

    public override Task Prepare(Game game, IProgress<float> progress) =>
        game.Display.Pictures.Load([.. TitleScenery.Pictures(game, isHiding: true), .. InitialPictures], progress);

    public override void Build(Scene scene)
    {
        var game = scene.Game;
        game.Display.Background = TitleScenery.Grass;
        var stalk = MakeStalk();
        scene.Add(MakeLawn(stalk));
        scene.Add(new GameObject("Welcome", new Intro()));
        var settings = game.Services.Get<SoundSettings>();
        var layer = scene.Services.Get<IAppContextServiceLayer>();
        var play = MakePrimaryButton(() => Play(scene.Services));
        var launcher = new BattleArenaLauncher { PlayStory = () => Play(scene.Services) };
        var match = new MatchButton(launcher.LaunchBattleArena).At(CornerLayout.Match);
        launcher.Replaced = [play, stalk, match];
        scene.Add(new GameObject("Match", launcher));
        scene.Add(new Canvas("Title")
        {
            match,
            new Toggle(icon: "sound", isOn: settings.Any, changed: isOn => settings.Any = isOn).At(CornerLayout.Sound),
            TitleScenery.MakeVines(),
            TitleScenery.MakeName(),
            play,
            new Tag(new BuildEnv(game).FullVersionNumber ?? "", name: "version").At(CornerLayout.Version),
            (layer.MakeProfileButton() ?? ProfileSwitcher.Make()).At(CornerLayout.Avatar),
            new Button(icon: "parents").With(new ParentAreaButton()).At(CornerLayout.Parents),
            ProfileMenuButton.Make(92).At(CornerLayout.Avatar),
            (layer.MakeIslandsButton() ?? LanguageButton.Create()).At(CornerLayout.BesideAvatar),
        });
        scene.Add(HintSystem.MakeForButtons());
    }

    /// <summary>Creates the primary button. A question can show it again in the same place.</summary>
    internal static PrimaryButton MakePrimaryButton(Action clicked) => new PrimaryButton(clicked).For(
        primaryButton => primaryButton.Sized(184, 184).At(Anchor.Bottom, 0, 212),
        portrait: primaryButton => primaryButton.Sized(224, 224).At(Anchor.Bottom, 0, 513));

    /// <summary>Creates the stalk below the primary button.</summary>
    internal static FixedSizeImage MakeStalk() => TitleScenery.MakeStalk().For(
        stalk => stalk.At(Anchor.Bottom, 0, 68), portrait: stalk => stalk.At(Anchor.Bottom, 0, 333));

    private static void Play(Container services)
    {
        var layer = services.Get<IAppContextServiceLayer>();
        if (layer.MustChooseProfile()) layer.GoToProfiles();
        else _ = services.Get<StoryLauncher>().Enter();
    }

    private static Canvas MakeLawn(FixedSizeImage stalk)
    {
        var (behind, before) = TitleScenery.CreateCharacters();
        return TitleScenery.Make([.. behind, stalk, .. before], hidden: new CharacterElement("pawn", 0.36f, "night").At(Anchor.Bottom, 390, 318));
    }

    /// <summary>Starts the music and lets the characters hop onto the lawn, one after the other.</summary>
    private sealed class Intro : Component
    {
        private const double CharacterDelay = 0.12;

        [Inject(Optional = true)] private readonly TitleIntroState? titleIntroState = null;

        protected override void OnStarted()
        {
            _ = Run(PlayMusic);
            _ = Run(ShowCharacters);
        }

        private async Task PlayMusic()
        {
            await EndOfFrame();
            await Until(Game.Sounds.Load(["music/title"]));
            GameObject.Add(new GameObject("Music", new AudioPlayer { IsMusic = true, Sounds = ["music/title"], Volume = 0.5f }));
            // Load the effects now, so that the first tap is heard without delay.
            await Until(Game.Sounds.LoadEffects());
        }

        private async Task ShowCharacters()
        {
            if (titleIntroState?.Consume() == true)
            {
                foreach (var characterElement in GameObject.Scene.All<CharacterElement>()) characterElement.ShowAtOnce();
                return;
            }
            await EndOfFrame();
            await Until(Game.PuppetRigs.Load([.. ChessPieces.Kinds.Values.Select(kind => $"pieces/{kind}"), "pieces/pawn@night"]));
            foreach (var characterElement in GameObject.Scene.All<CharacterElement>())
            {
                characterElement.Appear();
                await RealSeconds(CharacterDelay);
            }
        }
    }
}
