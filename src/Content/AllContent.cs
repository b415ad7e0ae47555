using Pawnhollow.Core;
using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>Fills the catalogue of a game with everything that ships.</summary>
public static class AllContent
{
    public static void Install(Game game)
    {
        GameTheme.Install(game);
        new GameInstaller().Install(game.Services);
        game.Services.Bind<AudioSystem>();
        game.Services.Bind<Screens>();
        game.Services.Bind<WaitIndicator>();
        game.Services.Bind<SpinnerView>().From(all => all.Get<WaitIndicator>().View);
        game.Services.Bind<BeaconSystemSettings>();
        Languages.Install(game);
        Transitions.Install(game);
        new ScreenOrientationInstaller(new ScreenOrientationSettings()).Install(game.Services);
        new AccessibilityInstaller(game.Services.Find<AccessibilitySettings>() ?? new AccessibilitySettings()).Install(game.Services);
        SoundEvents.AddTo(game.Content);
        GroundTiles.AddTo(game.Content);
        ChessPieceBodies.AddTo(game.Content);
        BoardTemplates.AddTo(game.Content);
        PassageTemplates.AddTo(game.Content);
        TutorialTemplates.AddTo(game.Content);
        ItemDefinitions.AddTo(game.Content);
        Worlds.Install(game.Content, game.Services);
        TraderTemplates.AddTo(game.Content);
        BoardRules.AddTo(game.Content);
        BattleTemplates.AddTo(game.Content);
        BeachTemplates.AddTo(game.Content);
        MeadowTemplates.AddTo(game.Content);
        CastleTemplates.AddTo(game.Content);
        SnowTemplates.AddTo(game.Content);
        // Add these last, because a chapter can have its own template under the same name.
        CommonTemplates.AddTo(game.Content);
        ParentsFilm.AddTo(game.Content);
        game.Scenes.PersistentScene.Add(new GameObject("Crash sign", new CrashNotification()));
        game.Scenes.PersistentScene.Add(new GameObject("Unsaved visit", new NotSavedWarning()));
        game.Content.AddScenes(typeof(AllContent).Assembly);
    }
}
