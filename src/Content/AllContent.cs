using Pawnhollow.Core;
using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>Fills the catalogue of a game with everything that ships.</summary>
public static class AllContent
{
    public static void Install(Game game)
    {
        new GameInstaller().Install(game.Services);
        game.Services.Bind<AudioSystem>();
        game.Services.Bind<Screens>();
        Languages.Install(game);
        Transitions.Install(game);
        new ScreenOrientationInstaller(new ScreenOrientationSettings()).Install(game.Services);
        new AccessibilityInstaller(new AccessibilitySettings()).Install(game.Services);
        Worlds.Install(game.Services);
        SoundEvents.Install(game.Content);
        Grounds.Install(game.Content);
        ChessPieces.Install(game.Content);
        BoardThings.Install(game.Content);
        BoardWays.Install(game.Content);
        Belongings.Install(game.Content);
        Traders.Install(game.Content);
        BoardRules.Install(game.Content);
        BattleThings.Install(game.Content);
        BeachThings.Install(game.Content);
        // After those of the chapters, which can have one of their own.
        EveryPlace.Install(game.Content);
        game.Scenes.Home.Add(new Thing("Crash sign", new CrashNotification()));
        // A scene goes by the name of its class.
        foreach (var type in typeof(AllContent).Assembly.GetExportedTypes())
        {
            if (type.IsSubclassOf(typeof(SceneTemplate)) && type.GetConstructor([]) is not null)
                game.Content.Add(type.Name, () => (SceneTemplate)Activator.CreateInstance(type)!);
        }
    }
}
