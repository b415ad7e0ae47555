namespace Pawnhollow.Content;

/// <summary>Fills the catalogue of a game with everything that ships.</summary>
public static class AllContent
{
    public static void Install(Game game)
    {
        Grounds.Install(game.Content);
        ChessPieces.Install(game.Content);
        BoardThings.Install(game.Content);
        BoardRules.Install(game.Content);
        // A scene goes by the name of its class.
        foreach (var scene in typeof(AllContent).Assembly.GetExportedTypes().Where(type => type.IsSubclassOf(typeof(SceneTemplate)) && !type.IsAbstract))
            game.Content.Add(scene.Name, () => (SceneTemplate)Activator.CreateInstance(scene)!);
    }
}
