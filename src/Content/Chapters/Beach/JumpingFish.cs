using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>A fish that leaps out of the sea now and then, where no piece can go.</summary>
public sealed class JumpingFish : Component
{
    private const double Airtime = 0.9;

    /// <summary>Size of a leap, in units.</summary>
    private const float Width = 1;
    private const float Height = 0.8f;

    /// <summary>Angle at which it comes out of the water and falls back, in degrees.</summary>
    private const float Steepness = 60;

    /// <summary>Limits of the time between two leaps, in seconds.</summary>
    private const float ShortestPause = 9;
    private const float LongestPause = 24;

    private const float Size = 0.7f;

    [Self] private readonly Puppet puppet = null!;
    [Inject(Optional = true)] private readonly Horizon? horizon = null;

    private int leaps;

    /// <summary>The point where the fish leaves the water, relative to its object.</summary>
    public Vector2 Place { get; init; }

    protected override void OnCreated()
    {
        GameObject.Scale = new Vector2(Size);
        puppet.Enabled = false;
    }

    protected override void OnEnabled() => _ = Run(Swim);

    private async Task Swim()
    {
        var start = GameObject.WorldPosition + Place;
        while (true)
        {
            // Each fish leaps at its own times. They come from noise, because using the random numbers of the game would change all later
            // ones.
            await Seconds(float.Lerp(ShortestPause, LongestPause, Noise.At(start.X + 0.37f, start.Y + leaps++ * 1.71f)));
            if (Game.Display.Camera?.Sees(start) == true && !ReachesHorizon(start)) await Leap(start);
        }
    }

    /// <summary>Returns whether the leap would reach the horizon, which would cut off the fish.</summary>
    private bool ReachesHorizon(Vector2 start) => start.Y + Height + Size > horizon?.HorizonY;

    private async Task Leap(Vector2 start)
    {
        puppet.Enabled = true;
        GameObject.Scene.Splash(start, 4, 0.15f);
        await Tween(Airtime, t =>
        {
            GameObject.WorldPosition = start + new Vector2(Width * t, Height * 4 * t * (1 - t));
            GameObject.Rotation = Steepness * (1 - 2 * t);
        });
        GameObject.Scene.Splash(start + new Vector2(Width, 0), 6, 0.25f);
        puppet.Enabled = false;
    }
}
