namespace Pawnhollow.Shelf;

public static class ScreensExtensions
{
    /// <summary>Closes all open sheets. Dialogs return their default answer, which changes nothing.</summary>
    public static void CloseAll(this Screens screens)
    {
        foreach (var sheet in screens.Open) sheet.Close();
    }
}
