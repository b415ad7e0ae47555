using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Shows how items of one kind come to the child: they jump up from where they lay, let themselves be looked at, and fly to their
/// place. It stands on the object of the <see cref="BoardPieceItemSystem"/> or below it.
/// </summary>
public abstract class BoardPieceItemAnimator : Component
{
    /// <summary>So far from the upper edge of the window it stays, in units.</summary>
    private const float BelowEdge = 0.6f;

    [Inject(Optional = true)] private AudioSystem? audio = null;

    /// <summary>The kind of items for which it is there.</summary>
    public required ItemType ItemType { get; init; }

    /// <summary>How far it jumps, in units of the world.</summary>
    public Vector2 AppearOffset { get; init; } = new(0, 1);

    public double AppearTime { get; init; } = 0.15;

    /// <summary>How large it grows, measured by how it lay there.</summary>
    public float AppearScaleFactor { get; init; } = 1.6f;

    public Ease AppearEase { get; init; } = Ease.BackOut;

    /// <summary>How long it can be looked at.</summary>
    public double WaitTime { get; init; } = 0.1;

    public double DisappearTime { get; init; } = 0.6;

    public Ease DisappearEase { get; init; } = Ease.QuadInOut;

    /// <summary>Makes the sparks around it.</summary>
    public Func<GameObject>? Explosion { get; init; }

    /// <summary>Heard when the item is found.</summary>
    public AudioEvent? AudioFound { get; init; }

    /// <summary>Heard when the item flies off.</summary>
    public AudioEvent? AudioGo { get; init; }

    /// <summary>Heard when the item has come to its place.</summary>
    public AudioEvent? AudioThere { get; init; }

    /// <summary>Brings it to its place and tells when it is there.</summary>
    public abstract Task PickUp(ItemFlight itemFlight);

    protected async Task Appear(ItemFlight itemFlight)
    {
        Play(SoundOf(itemFlight.Item));
        await itemFlight.Move(InView(itemFlight.Place + AppearOffset), AppearScaleFactor, AppearTime, AppearEase);
        if (Explosion?.Invoke() is { } sparks)
        {
            sparks.Position = itemFlight.Place;
            sparks.IgnoresPause = IsInRealTime;
            GameObject.Scene.Add(sparks);
        }
        await Seconds(WaitTime);
        Play(AudioGo);
    }

    /// <summary>Moves a place down until it is in view: on the last squares before the horizon there is no room above heads.</summary>
    private Vector2 InView(Vector2 place) => Game.Display.Camera is { View: var view }
        ? place with { Y = Math.Min(place.Y, Math.Max(view.Top, view.Bottom) - BelowEdge) }
        : place;

    protected virtual AudioEvent? SoundOf(Item item) => AudioFound;

    protected void Play(AudioEvent? sound) => audio?.PlayAtCamera(sound);
}
