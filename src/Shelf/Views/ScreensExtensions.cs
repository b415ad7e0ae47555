namespace Pawnhollow.Shelf;

public static class ScreensExtensions
{
    /// <summary>Closes all that lies over the game. Who has asked something gets the answer that changes nothing.</summary>
    public static void CloseAll(this Screens screens)
    {
        foreach (var sheet in screens.Open) sheet.Close();
    }
}
