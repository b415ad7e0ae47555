namespace Pawnhollow.Content;

/// <summary>Sets the typefaces and colours of the game, and the animation clips that its drawings share.</summary>
public static class GameTheme
{
    public static void Install(Game game)
    {
        (game.Theme.Font, game.Theme.TextFont) = ("HollowRound-Bold", "HollowRound-Medium");
        (game.Theme.DarkTextColour, game.Theme.LightTextColour, game.Theme.DimLayerColour) =
            (InterfaceColours.Ink, InterfaceColours.Cream, InterfaceColours.TracingPaper);
        // Animation clips for puppets of all folders: the first file is for objects, the second for characters, which all have the same parts.
        game.PuppetRigs.SharedClips = ["things/clips", "pieces/clips"];
    }
}
