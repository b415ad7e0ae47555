using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>
/// Services that take 20 seconds for each answer, in the time of the game that asks them, while something is touched there. At all other times
/// they answer or refuse at once.
/// </summary>
/// <param name="faultInjection">Of the services.</param>
/// <param name="isSame">Whether the game and its services know the same, when nothing is on its way.</param>
internal sealed class SlowServices(FaultInjection faultInjection, Func<bool> isSame)
{
    private static readonly TimeSpan TimeToAnswer = TimeSpan.FromSeconds(20);

    /// <summary>Some ask for more when they have an answer. So many seconds of the game are enough for all that.</summary>
    private const double Timeout = 70;

    /// <summary>Nobody touches anything meanwhile, so frames may be as long as this.</summary>
    private const double LongFrame = 0.1;

    /// <summary>A request that has begun is a moment on its way.</summary>
    private const int FramesOnTheWay = 10;

    public void Mend(TestGame? game)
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

    /// <summary>Lets all answers come that are still missing. False when none was.</summary>
    public bool Answer(TestGame game)
    {
        var (quiet, wereAsked) = (0, false);
        for (var end = game.Game.Clock.RealTime + Timeout; quiet < FramesOnTheWay && game.Game.Clock.RealTime < end; quiet++)
        {
            Thread.Sleep(1);
            game.Step(seconds: LongFrame);
            if (faultInjection.Waiting > 0) (quiet, wereAsked) = (0, true);
        }
        return wereAsked;
    }

    /// <summary>What was sent in the background may still be on its way.</summary>
    public bool KnowTheSame(TestGame game)
    {
        for (var tries = 0; tries < 200 && !isSame(); tries++)
        {
            Thread.Sleep(1);
            game.Step(seconds: LongFrame);
        }
        return isSame();
    }
}
