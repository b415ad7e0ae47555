/*
 * Sets out a scene in which taps drive everything after the start. Prepare loads two rigs for each
 * kind, plain and night, and Build places one puppet per kind above a wide touchable ground.
 * ShowsOff then answers for its own piece alone, while Daylight changes the background and all
 * puppets of the scene together.
 */
using SkiaSharp;

namespace Pawnhollow.Galleries;

/// <summary>
/// The six chess pieces outdoors. Tapping a piece plays its special animation; tapping the ground switches between day and night.
/// </summary>
public sealed class Yard : SceneTemplate
{
    private static readonly string[] Kinds = ["rook", "knight", "queen", "king", "bishop", "pawn"];

    public override Task Prepare(Game game, IProgress<float> progress) =>
        game.PuppetRigs.Load(Kinds.SelectMany(kind => new[] { $"pieces/{kind}", $"pieces/{kind}@night" }));

    public override void Build(Scene scene)
    {
        scene.Add(new GameObject("Camera", new Camera()));
        scene.Add(new GameObject("Music", new SoundSource("music/title") { Loop = true, PlaysFromStart = true, Volume = 0.5f }));
        // This area also covers the places where the pieces stand, hence an order of its own below
        // zero.
        scene.Add(new GameObject("Ground", new TouchArea(Area.Box(100, 100)) { Order = -1 }, new Daylight()));
        for (var i = 0; i < Kinds.Length; i++)
        {
            // The offsets run from 0 to 5/6, so that the pieces don't move in step. The 6 has to
            // match the number of kinds.
            scene.Add(new GameObject(Kinds[i], new Puppet("pieces/" + Kinds[i]), new Animator { CycleOffset = i / 6f }, new Blinking(),
                new TouchArea(Area.Box(1, 1.3f, new(0, 0.6f))), new ShowsOff())
            {
                // 2.5 is the middle of the indices 0 to 5, which centres the row: x runs from -5.5
                // to 5.5. Even indices stand at y -1, odd ones at 0.
                Position = new(2.2f * (i - 2.5f), i % 2 - 1),
                Scale = new(2),
            });
        }
    }

    /// <summary>Plays the special animation of a piece when it is tapped.</summary>
    private sealed class ShowsOff : Component
    {
        [Self] private readonly Animator animator = null!;
        [Self] private readonly TouchArea touch = null!;

        protected override void OnCreated() => touch.Clicked += finger =>
        {
            // Build names each object after its kind, so the rook plays "hum-rook". Another object
            // name would ask for another sound.
            Game.Sounds.PlayAt(GameObject.WorldPosition, "hum-" + GameObject.Name);
            _ = animator.Play("special");
        };
    }

    private sealed class Daylight : Component
    {
        private static readonly SKColor Day = new(0xf9, 0xdf, 0xae);
        private static readonly SKColor Night = new(0x4a, 0x42, 0x8c);

        [Self] private readonly TouchArea touch = null!;
        private bool isNight;

        protected override void OnCreated()
        {
            // Matches isNight, which starts as false.
            Game.Display.Background = Day;
            touch.Clicked += _ => Turn();
        }

        private void Turn()
        {
            isNight = !isNight;
            Game.Display.Background = isNight ? Night : Day;
            foreach (var puppet in GameObject.Scene.All<Puppet>()) puppet.Colours = isNight ? "night" : null;
        }
    }
}
