namespace Pawnhollow.School;

internal static class ScreensExtensions
{
    /// <summary>Asks a grown-up for a yes.</summary>
    public static Task<bool> Confirm(this Screens screens, string message, params object[] arguments) => screens.Ask(
        new Question(message, arguments) { Yes = "Pebblecap.Yes", No = "Pebblecap.No", HasCross = true, Characters = ["queen", "pawn"] });
}
