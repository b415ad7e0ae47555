using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Short particle effects, such as confetti, sparks and splashes.</summary>
public static class Effects
{
    /// <summary>Drawing order behind the pieces, so that nothing covers their faces while they cheer.</summary>
    public const int BehindPieces = -1;

    /// <summary>Drawing order above the shores and below the sky.</summary>
    public const int OnWater = -26;

    private static readonly string[] Papers =
        ["effects/confetti-coral", "effects/confetti-gold", "effects/confetti-green", "effects/confetti-cream"];

    /// <summary>Creates confetti that shoots up where the player has just won.</summary>
    public static GameObject Fountain() => new("Confetti", new Particles(Papers)
    {
        Order = BehindPieces,
        Burst = 90,
        Area = new(4, 1),
        Size = (0.7f, 1.1f),
        Speed = (2, 5),
        Direction = (40, 140),
        Acceleration = new(0, -5),
        Drag = 0.4f,
        Life = (1.2f, 2.2f),
        Spin = (-300, 300),
    });

    /// <summary>Creates confetti that falls over the whole view.</summary>
    /// <param name="area">Size of the area where the confetti starts, in units.</param>
    public static GameObject Shower(Vector2 area) => new("Confetti", new Particles(Papers)
    {
        Order = BehindPieces,
        Burst = 160,
        Area = area,
        Size = (0.7f, 1.1f),
        Speed = (1, 3),
        Direction = (250, 290),
        Acceleration = new(0, -2),
        Drag = 0.4f,
        Life = (1.6f, 2.6f),
        Spin = (-300, 300),
    });

    /// <summary>Creates the sparks that fly off a piece when it turns into another one.</summary>
    public static GameObject Sparks() => new("Sparks", new Particles("effects/star", "effects/petal")
    {
        Layer = "Gameplay",
        Order = 61,
        Burst = 18,
        Area = new(0.6f, 0.3f),
        Speed = (1, 2.6f),
        Direction = (30, 150),
        Acceleration = new(0, -2.5f),
        Life = (0.6f, 1.1f),
        Spin = (-180, 180),
    });

    /// <summary>Creates petals that fall over a celebration screen.</summary>
    /// <param name="top">Distance of the start area above the middle of the element, in canvas units.</param>
    /// <param name="width">Width of the start area, in units.</param>
    /// <param name="seconds">How long new petals appear, in seconds.</param>
    public static GameObject Petals(float top, float width, float seconds) =>
        new("Petals", new Particles("effects/petal-coral", "effects/confetti-gold", "effects/leaf")
        {
            Burst = (int)(2 * width),
            Rate = 8,
            Duration = seconds,
            Area = new(width, 1),
            Speed = (0.6f, 1.4f),
            Direction = (250, 290),
            Life = (4, 6),
            Spin = (-90, 90),
        })
        {
            Position = new Vector2(0, top),
            Scale = new Vector2(Units.PixelsPerUnit),
        };

    /// <summary>
    /// Plays a splash where a piece falls into the water or comes out. The drops fly to both sides and behind the piece, so that it stays
    /// visible.
    /// </summary>
    public static void Splash(this Scene scene, Vector2 place, int drops, float volume)
    {
        scene.Game.Sounds.PlayAt(place, "splash", volume);
        foreach (var direction in (FloatRange[])[(20, 60), (120, 160)])
        {
            scene.Burst(place, new Particles("effects/drop", "effects/foam")
            {
                Order = OnWater,
                Burst = drops / 2,
                Speed = (1.2f, 2.8f),
                Direction = direction,
                Acceleration = new(0, -6),
                Life = (0.5f, 0.9f),
                Size = (0.4f, 0.6f),
            });
        }
    }

    /// <summary>Adds particles to the scene. Their object is destroyed when the last one has disappeared.</summary>
    public static void Burst(this Scene scene, Vector2 place, Particles particles) =>
        scene.Add(new GameObject("Burst", particles) { Position = place });
}
