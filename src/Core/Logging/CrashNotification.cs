using SkiaSharp;

namespace Pawnhollow.Core;

/// <summary>
/// Shows an icon in the corner for a second after an exception, so that testers notice errors that have no other visible effect. Active only
/// in development builds, so children never see it.
/// </summary>
public sealed class CrashNotification : Component, IOverlay
{
    private const double Duration = 1;

    [Inject] private readonly BuildEnv build = null!;

    private double lastCrash = double.NegativeInfinity;

    int IOverlay.Order => int.MaxValue;

    bool IOverlay.IsRecordable => true;

    void IOverlay.Draw(SKCanvas canvas)
    {
        var left = lastCrash + Duration - Game.Clock.RealTime;
        if (left is <= 0 or >= Duration) return;
        var window = Game.Display.CanvasSize;
        var size = Math.Max(window.X, window.Y) / 15;
        canvas.Translate(window.X - size / 2, window.Y - size / 2);
        canvas.Scale(size / 100);
        if (canvas.TryRecord(new SKRect(-50, -50, 50, 50), look: 0, (float)left)) return;
        using var paint = new SKPaint { IsAntialias = true, Color = new SKColor(0xd8, 0x3a, 0x34).WithAlpha((byte)(left * 255)) };
        canvas.DrawCircle(0, 0, 44, paint);
        paint.Color = SKColors.White.WithAlpha(paint.Color.Alpha);
        canvas.DrawRoundRect(-6, -27, 12, 34, 6, 6, paint);
        canvas.DrawCircle(0, 20, 7, paint);
    }

    protected override void OnEnabled()
    {
        if (build.IsDevelopment) Game.Log.Written += OnLogWritten;
    }

    protected override void OnDisabled() => Game.Log.Written -= OnLogWritten;

    private void OnLogWritten(LogEntry entry)
    {
        if (entry.Kind == LogKind.Exception) lastCrash = Game.Clock.RealTime;
    }
}
