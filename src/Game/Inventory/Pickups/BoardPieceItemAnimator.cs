using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Base class for the pickup animation of one item type: the item jumps up, pauses and flies to its counter or slot. Must be on the object
/// of the <see cref="BoardPieceItemSystem"/> or below it.
/// </summary>
public abstract class BoardPieceItemAnimator : Component
{
    /// <summary>Minimum distance from the upper edge of the window, in units.</summary>
    private const float TopMargin = 0.6f;

    [Inject] private readonly AudioSystem audio = null!;

    /// <summary>The item type that this animator handles.</summary>
    public required ItemType ItemType { get; init; }

    /// <summary>Offset of the jump, in units of the world.</summary>
    public Vector2 AppearOffset { get; init; } = new(0, 1);

    public double AppearTime { get; init; } = 0.15;

    /// <summary>Scale at the top of the jump, relative to the size on the board.</summary>
    public float AppearScaleFactor { get; init; } = 1.6f;

    public Ease AppearEase { get; init; } = Ease.BackOut;

    /// <summary>Curve by which the item grows during the jump. By default <see cref="AppearEase"/>.</summary>
    public Ease? AppearScaleEase { get; init; }

    /// <summary>Pause before the item flies off, in seconds.</summary>
    public double WaitTime { get; init; } = 0.1;

    /// <summary>Duration of the flight to the counter or slot, in seconds: long enough to follow with the eyes.</summary>
    public double DisappearTime { get; init; } = 0.6;

    public Ease DisappearEase { get; init; } = Ease.QuadInOut;

    /// <summary>Curve by which the item changes its size during the flight. By default <see cref="DisappearEase"/>.</summary>
    public Ease? DisappearScaleEase { get; init; }

    /// <summary>Creates the particles around the item.</summary>
    public Func<GameObject>? Explosion { get; init; }

    /// <summary>Offset from the item to the particles, in units of the world.</summary>
    public Vector2 ExplosionOffset { get; init; }

    /// <summary>Played when the item is found.</summary>
    public AudioEvent? AudioFound { get; init; }

    /// <summary>Played when the item flies off.</summary>
    public AudioEvent? AudioTakeOff { get; init; }

    /// <summary>Played when the item has arrived.</summary>
    public AudioEvent? AudioArrived { get; init; }

    /// <summary>Plays the whole animation. Must call <see cref="ItemFlight.Arrive"/> when the item has arrived.</summary>
    public abstract Task PickUp(ItemFlight itemFlight);

    protected async Task Appear(ItemFlight itemFlight)
    {
        Play(SoundOf(itemFlight.Item));
        await itemFlight.Move(ClampToView(itemFlight.Place + AppearOffset), AppearScaleFactor, AppearTime, AppearEase, AppearScaleEase);
        if (Explosion?.Invoke() is { } sparks)
        {
            sparks.Position = itemFlight.Place + ExplosionOffset;
            sparks.IgnoresPause = IsInRealTime;
            GameObject.Scene.Add(sparks);
        }
        await Seconds(WaitTime);
        Play(AudioTakeOff);
    }

    /// <summary>Moves a position down until it is in the window: above the last cells before the horizon there is no room.</summary>
    private Vector2 ClampToView(Vector2 place) => Game.Display.Camera is { View: var view }
        ? place with { Y = Math.Min(place.Y, Math.Max(view.Top, view.Bottom) - TopMargin) }
        : place;

    protected virtual AudioEvent? SoundOf(Item item) => AudioFound;

    protected void Play(AudioEvent? sound) => audio.PlayAtCamera(sound);
}
