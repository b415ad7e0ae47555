using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Says what is wrong, beside a sign that shakes its head at every new message.</summary>
public sealed class ErrorDisplayer : View
{
    private const double PauseBeforeShaking = 0.15;

    private readonly Label message;
    private readonly Element? warning;

    /// <param name="message">Shows the words.</param>
    /// <param name="warning">The sign, if there is one.</param>
    public ErrorDisplayer(Label message, Element? warning = null)
    {
        (this.message, this.warning) = (message, warning);
        InvisibleOnStart = message.Text.Length == 0;
    }

    /// <summary>Without any words it is not seen.</summary>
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
