using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Galleries;

/// <summary>Shows everything that can be drawn in the world, each on its own sheet. The button zooms in on the king and back.</summary>
public sealed class DrawingGallery : SceneTemplate
{
    private const int Columns = 5;

    public override void Build(Scene scene)
    {
        scene.Game.Display.Background = new SKColor(0xf9, 0xdf, 0xae);
        scene.Add(new GameObject("Camera", new Camera(), new CameraDirector { DefaultBlend = new CameraBlend(Ease.QuadInOut, 0.6) }));
        scene.Add(new GameObject("Far", new RigCamera()));
        var king = new GameObject("King", new Puppet("pieces/king")) { Position = new(-0.5f, -0.6f) };
        var film = new Camera { IsMain = false, Size = 0.7f };
        var middle = new GameObject("Film", film) { Position = new(0, 0.6f) };
        king.Add(middle);
        var near = new RigCamera { Priority = 11, Size = 1.2f, Follows = true, Target = middle, Enabled = false };
        scene.Add(new GameObject("Near", near));
        GameObject[] sheets =
        [
            GallerySheet.Make("Tint and opacity", Rock(-0.6f, SKColors.White, 1),
                Rock(0, new SKColor(0xff, 0xa0, 0x90), 1), Rock(0.6f, SKColors.White, 0.4f)),
            GallerySheet.Make("Rotated, mirrored, scaled",
                new GameObject("Turned", new Sprite("items/key")) { Position = new(-0.75f, -0.3f), Rotation = 40 },
                new GameObject("Mirrored", new Sprite("beach/things/bucket")) { Position = new(0, -0.3f), Scale = new(-1, 1) },
                new GameObject("Stretched", new Sprite("beach/things/starfish")) { Position = new(0.75f, -0.3f), Scale = new(0.7f, 1.6f) }),
            GallerySheet.Make("Day and night", king,
                new GameObject("Night king", new Puppet("pieces/king") { Colours = "night" }) { Position = new(0.5f, -0.6f) }),
            GallerySheet.Make("Masks", Masked(Masking.Inside, -0.55f), Masked(Masking.Outside, 0.55f)),
            GallerySheet.Make("Sorted by y position", Stand("beach/things/rock-1", -0.4f, 0),
                Stand("beach/things/bucket", 0, -0.3f), Stand("items/coin", 0.4f, -0.5f)),
            GallerySheet.Make("Scrolling pattern", new GameObject("Waves",
                new Pattern("beach/water", new SKRect(0, 0, 176, 104)) { Order = 1 },
                new OffsetMat { ScrollSpeedX = 0.05f, ScrollSpeedY = 0 })
            {
                Position = new(-1.1f, 0.6f),
            }),
            GallerySheet.Make("Animated mesh", new GameObject("Foam", new Mesh { Order = 1 }, new BreathingFoam())),
            GallerySheet.Make("Particle bursts", new GameObject("Fountain", new Fountain()) { Position = new(0, -0.5f) }),
            GallerySheet.Make("Continuous particles", new GameObject("Snow", new Particles("effects/snowflake")
            {
                Rate = 12, Life = (1.4f, 1.8f), Speed = (0.5f, 0.6f), Direction = (260, 280), Size = (0.4f, 0.8f), Spin = (-60, 60),
                Area = new(1.9f, 0.1f), Prewarm = true, Order = 1, Tint = new SKColor(0x70, 0xa0, 0xc8),
            }) { Position = new(0, 0.55f) }),
            GallerySheet.Make("Tile map",
                new GameObject("Squares", Squares(scene.Game.Content)) { Position = new(-0.8f, -0.75f), Scale = new(0.8f) }),
        ];
        for (var i = 0; i < sheets.Length; i++)
        {
            sheets[i].Position = new Vector2(i % Columns * 2.9f - 5.8f, 2.6f - i / Columns * 2.6f);
            scene.Add(sheets[i]);
        }
        scene.Add(new Canvas("Controls")
        {
            new Button(icon: "search", name: "near", clicked: () => near.Enabled = !near.Enabled).At(Anchor.BottomRight, 28, 27),
            new Image("panel").Sized(180, 160).At(Anchor.BottomLeft, 28, 27)
                .Holding(new CameraView(film).Sized(120, 100).At(Anchor.Middle, 0, 2)),
        });
    }

    private static GameObject Rock(float x, SKColor tint, float opacity) =>
        new("Rock", new Sprite("beach/things/rock-1") { Tint = tint, Opacity = opacity }) { Position = new(x, -0.2f), Scale = new(0.8f) };

    private static GameObject Stand(string picture, float x, float y) => new(picture, new Sprite(picture)) { Position = new(x, y) };

    /// <summary>Creates a masked picture in a sorting group of its own, so that the mask clips nothing else.</summary>
    private static GameObject Masked(Masking masking, float x)
    {
        var group = new GameObject("Masked", new SortingGroup()) { Position = new(x, -0.2f) };
        group.Add(new GameObject("Hole", new Mask(), new Sprite("effects/star")) { Scale = new(2) });
        group.Add(new GameObject("Picture", new Sprite("beach/tiles#sand-dark-1") { Masking = masking }) { Position = new(-0.5f, 0.45f) });
        return group;
    }

    private static TileMap Squares(Catalogue content)
    {
        var map = new TileMap { Order = -5 };
        for (var x = 0; x < 2; x++)
        {
            for (var y = 0; y < 2; y++)
                map[new Cell(x, y)] = new Tile(content.Get<Picture>(x == y ? "beach/tiles#sand-light-2" : "beach/tiles#sand-dark-3"))
                {
                    MirroredX = y == 1,
                };
        }
        return map;
    }
}
