using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Shows an error message, with an icon that shakes for each new message.</summary>
public sealed class ErrorDisplayer : View
{
    private const double PauseBeforeShaking = 0.15;

    private readonly Label message;
    private readonly Element? warning;

    /// <param name="message">Shows the text.</param>
    /// <param name="warning">The icon, if there is one.</param>
    public ErrorDisplayer(Label message, Element? warning = null)
    {
        (this.message, this.warning) = (message, warning);
        InvisibleOnStart = message.Text.Length == 0;
    }

    /// <summary>Null or an empty text hides the view.</summary>
    public string? ErrorMessage
    {
        get => message.Text;
        set
        {
            if (string.IsNullOrEmpty(value))
            {
                AnimateVisible(false);
                return;
            }
            message.Text = value;
            AnimateVisible(true);
            if (warning is not { IsActive: true }) return;
            warning.StopRoutines();
            warning.Shift = Vector2.Zero;
            _ = warning.Run(async () =>
            {
                await RealSeconds(PauseBeforeShaking);
                await warning.Shake();
            });
        }
    }
}
