namespace Pawnhollow.School;

internal static class ScreensExtensions
{
    /// <summary>Asks a yes-or-no question, with two characters on the frame.</summary>
    public static Task<bool> Confirm(this Screens screens, string message, params object[] arguments) => screens.Ask(
        new Question(message, arguments) { Yes = "Pebblecap.Yes", No = "Pebblecap.No", HasCloseButton = true, Characters = ["queen", "pawn"] });
}
