/*
 * Places a star at random when it is created, then lets it twinkle: a loop picks a new target
 * opacity and speed every few seconds, and each update moves the opacity a little towards that
 * target.
 */
using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>A star that changes its brightness at random intervals.</summary>
public sealed class SmallStar : Component
{
    /// <summary>Height of the area with stars, from the top. Most of them are in its upper half.</summary>
    private const float Lowest = 400;

    private float targetAlpha;
    private float incrementSpeed = 0.1f;

    [Self] private readonly Element star = null!;

    public static Element Make() => new FixedSizeImage("apps/sea#star").With(new SmallStar());

    protected override void OnCreated()
    {
        var random = Game.Random;
        star.AnchorMin = star.AnchorMax = new Vector2(random.Float(0, 1), 1);
        // Multiplying two random shares crowds the stars towards the top: two halves give 0.25, so
        // the star hangs 108 units down, not 208.
        star.AnchoredPosition = new Vector2(0, -8 - Lowest * random.Float(0, 1) * random.Float(0, 1));
        var stretch = new Vector2(random.Float(0.75f, 1.25f), 1);
        GameObject.Scale = stretch * random.Float(0.5f, 1.4f);
        GameObject.Rotation = random.Float(0, 360);
        star.Opacity = targetAlpha = random.Float(0.5f, 0.75f);
    }

    protected override void OnStarted() => _ = Run(Twinkle);

    protected override void Update()
    {
        var way = incrementSpeed * GameObject.DeltaTime;
        // The clamp keeps a step from overshooting the target. At speed 0.1, going from 0.5 to 1
        // takes five seconds, so a new target may arrive first.
        star.Opacity += Math.Clamp(targetAlpha - star.Opacity, -way, way);
    }

    private async Task Twinkle()
    {
        while (true)
        {
            await RealSeconds(Game.Random.Int(1, 5));
            targetAlpha = Game.Random.Float(0, 1) switch
            {
                > 0.65f => 1,
                < 0.35f => 0,
                _ => Game.Random.Float(0.25f, 0.75f),
            };
            incrementSpeed = Game.Random.Float(0.1f, 0.3f);
        }
    }
}
