using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// The last gate of the meadow. When the player comes, the villain behind it, who has hay fever, sneezes himself away, and it begins to
/// snow.
/// </summary>
[Stored("SneezingGate")]
public sealed class SneezingGate : ChapterExitGate
{
    private const double Breath = 1.1;
    private const double Silence = 0.9;
    private const double FlyingTime = 1.1;
    private const double WigTime = 2.6;

    /// <summary>The point where the villain lands, relative to his place: behind the hill.</summary>
    private static readonly Vector2 LandingOffset = new(4.5f, 3.2f);

    /// <summary>The tulip on which his wig lands, relative to his place.</summary>
    private static readonly Vector2 TulipOffset = new(0.62f, 0.5f);

    private bool isBusy;

    /// <summary>The villain, who sits there until he has sneezed.</summary>
    public required GameObject Villain { get; init; }

    /// <summary>The rabbit, who brings a scarf because it gets cold.</summary>
    public required GameObject Friend { get; init; }

    protected override void OnCreated() => Friend.Active = false;

    protected override void OnStarted()
    {
        base.OnStarted();
        if (!IsReached) return;
        Villain.Active = false;
        Friend.Active = true;
        LetItSnow();
    }

    protected override void Update()
    {
        if (IsReached || isBusy || Visitor is not { } visitor) return;
        isBusy = true;
        _ = Run(() => Sneeze(visitor));
    }

    private async Task Sneeze(BoardPiece visitor)
    {
        visitor.Animator?.LookAt(GameObject.WorldPosition);
        // He sneezes only after the second breath, which is twice as deep.
        await BreatheIn(0.2f);
        await Seconds(Silence);
        await BreatheIn(0.4f);
        await Seconds(Silence / 3);
        Game.Sounds.PlayAt(GameObject.WorldPosition, "pop");
        Game.Sounds.PlayAt(GameObject.WorldPosition, "snow-1");
        GameObject.Scene.Burst(Villain.WorldPosition + new Vector2(-0.2f, 0.6f), new Particles("effects/snowflake")
        {
            Layer = "Gameplay",
            Order = 60,
            Burst = 60,
            Speed = (1.5f, 5),
            Direction = (110, 250),
            Acceleration = new(0, -0.8f),
            Life = (1.2f, 3),
            Size = (0.5f, 1.2f),
            Spin = (-90, 90),
        });
        visitor.Mood = Mood.Check;
        LetItSnow();
        await All(FlyAway(), DropWig());
        visitor.Mood = Mood.Calm;
        Celebrate();
        Friend.Active = true;
        await Friend.Scale(to: Friend.Scale.X, over: 0.4, Ease.BackOut, from: 0);
        await Seconds(OpeningDelay);
        await Open();
    }

    private async Task BreatheIn(float depth)
    {
        Game.Sounds.PlayAt(Villain.WorldPosition, "sigh");
        var size = Villain.Scale;
        await Tween(Breath, Ease.QuadInOut, Fill);
        _ = Run(async () => await Tween(0.3, t => Fill(1 - t)));

        // Lets the villain lean back and grow.
        void Fill(float share)
        {
            Villain.Scale = size * new Vector2(1 + 0.7f * depth * share, 1 + depth * share);
            Villain.Rotation = -60 * depth * share;
        }
    }

    private async Task FlyAway()
    {
        Game.Sounds.PlayAt(Villain.WorldPosition, "fly");
        var (start, size) = (Villain.Position, Villain.Scale);
        await Tween(FlyingTime, Ease.QuadOut, t =>
        {
            Villain.Position = start + LandingOffset * t;
            Villain.Rotation = -400 * t;
            Villain.Scale = size * (1 - 0.9f * t);
        });
        Game.Sounds.PlayAt(Villain.WorldPosition, "vanish");
        Villain.Active = false;
    }

    /// <summary>Lets his wig sail down onto a tulip.</summary>
    private async Task DropWig()
    {
        foreach (var puppet in Villain.AllBelow<Puppet>()) puppet.Show("wig", false);
        var wig = new GameObject("Wig", new Sprite("people/villain#villain-wig") { Origin = new SKPoint(100, 98), Layer = "Gameplay", Order = 50 })
        {
            Position = Villain.WorldPosition + new Vector2(0, 1.5f),
            Scale = new Vector2(0.45f),
        };
        GameObject.Scene.Add(wig);
        var (from, to) = (wig.Position, Villain.WorldPosition + TulipOffset);
        await Tween(WigTime, Ease.QuadInOut, t =>
        {
            wig.Position = Vector2.Lerp(from, to, t) + new Vector2(0.35f * MathF.Sin(3 * MathF.PI * t) * (1 - t), 0);
            wig.Rotation = 16 * MathF.Sin(3 * MathF.PI * t) * (1 - t);
        });
    }

    /// <summary>Adds light snow over the last cells, from now on.</summary>
    private void LetItSnow() => GameObject.Scene.Add(new GameObject("Snow", new Particles("effects/snowflake")
    {
        Layer = "Gameplay",
        Order = 55,
        Rate = 5,
        Area = new(7, 1),
        Speed = (0.4f, 0.8f),
        Direction = (255, 285),
        Life = (4, 6),
        Size = (0.3f, 0.6f),
        Spin = (-40, 40),
        Prewarm = true,
    })
    {
        Position = GameObject.WorldPosition + new Vector2(-1, 3.2f),
    });
}
