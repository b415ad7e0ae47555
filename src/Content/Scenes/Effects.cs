using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Small things that fly up and are forgotten.</summary>
public static class Effects
{
    /// <summary>They go away with the last of them.</summary>
    public static void Burst(this Scene scene, Vector2 place, Particles particles) =>
        scene.Add(new Thing("Burst", particles) { Position = place });
}
