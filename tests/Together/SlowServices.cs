using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>
/// Services that need 20 seconds of game time for each answer while a control is being tested. At other times they answer or refuse at
/// once.
/// </summary>
/// <param name="faultInjection">Fault injection of the services.</param>
/// <param name="isSame">Whether the game and its services have the same data when no request is running.</param>
internal sealed class SlowServices(FaultInjection faultInjection, Func<bool> isSame)
{
    private static readonly TimeSpan TimeToAnswer = TimeSpan.FromSeconds(20);

    /// <summary>Enough game time for a chain of requests, in seconds.</summary>
    private const double Timeout = 70;

    /// <summary>Frame time while there is no input, in seconds. Long frames save time.</summary>
    private const double LongFrame = 0.1;

    /// <summary>Number of frames until a new request reaches the service.</summary>
    private const int FramesOnTheWay = 10;

    public void AnswerNormally(TestGame? game)
    {
        faultInjection.FaultMode = FaultMode.None;
        game?.TestTimeProvider.FollowsGameTime = false;
    }

    public void Refuse() => faultInjection.FaultMode = FaultMode.ServerError;

    public void SlowDown(TestGame game)
    {
        (faultInjection.FaultMode, faultInjection.Delay, faultInjection.Clock) = (FaultMode.Slow, TimeToAnswer, game.TestTimeProvider);
        game.TestTimeProvider.FollowsGameTime = true;
    }

    /// <summary>Waits for all missing answers. Returns false if there were none.</summary>
    public bool Answer(TestGame game)
    {
        var (quiet, wereAsked) = (0, false);
        for (var end = game.Game.Clock.RealTime + Timeout; quiet < FramesOnTheWay && game.Game.Clock.RealTime < end; quiet++)
        {
            Thread.Sleep(1);
            game.Step(seconds: LongFrame);
            if (faultInjection.DelayedCount > 0) (quiet, wereAsked) = (0, true);
        }
        return wereAsked;
    }

    /// <summary>Whether the game and its services have the same data. Waits for uploads in the background.</summary>
    public bool HaveSameData(TestGame game)
    {
        for (var tries = 0; tries < 200 && !isSame(); tries++)
        {
            Thread.Sleep(1);
            game.Step(seconds: LongFrame);
        }
        return isSame();
    }
}
