namespace Pawnhollow.Framework;

/// <summary>Closes all sheets after five minutes without input, because an adult may have left them open, and a child could answer.</summary>
/// <param name="isAdultElsewhere">Returns whether the adult is busy outside the game, such as on a login page in the browser.</param>
public sealed class IdleTimeout(Func<bool> isAdultElsewhere) : Component
{
    private static readonly TimeSpan MaxIdleTime = TimeSpan.FromMinutes(5);

    private DateTimeOffset lastUse;

    [Inject] private readonly Screens screens = null!;

    protected override void OnStarted() => lastUse = Game.Calendar.GetUtcNow();

    protected override void Update()
    {
        // Use the calendar: the game clock stops while the computer sleeps.
        var now = Game.Calendar.GetUtcNow();
        // An adult has already answered a question whose operation is running. Closing it would cancel that, for example a logout.
        var isWaiting = isAdultElsewhere() || screens.Open.Any(sheet => sheet is Question { IsProcessing: true });
        var isLeft = !isWaiting && (now - lastUse).Duration() > MaxIdleTime;
        if (isLeft) foreach (var sheet in screens.Open.ToArray()) sheet.Close();
        if (isLeft || isWaiting || Game.Input.WasUsed) lastUse = now;
    }
}
