/*
 * Builds the evening scene in which a wheel of games turns on a planet. Prepare loads the
 * pictures, then Build connects the parts: a tap that opens a game goes to AppSwitch, and the
 * running game or the back button returns through the navigator. Planet and wheel share one
 * position and radius, set by Place, while Turner copies the wheel's movement to the planet and
 * the clouds in each frame.
 */
namespace Pawnhollow.Family;

/// <summary>Scene with the publisher's games on a small planet in the evening, opened from this game. An arrow leads back.</summary>
public sealed class AppsHub : SceneTemplate
{
    private const int Stars = 46;

    public override Task Prepare(Game game, IProgress<float> progress) =>
        game.Display.Pictures.Load([.. Launchpad.Pictures(game), "apps/sea#star", "apps/present"], progress);

    public override void Build(Scene scene)
    {
        var services = scene.Services;
        var (navigator, appSwitch) = (services.Get<FamilyNavigator>(), services.Get<AppSwitch>());
        services.Get<IAnalytics>().LogEvent("Reach AppsHub");
        var (planet, wheel) = (new Planet(), new RadialCarousel());
        // False sorts before true, so the running game comes first and starts in the middle. The
        // sort is stable: the others keep their order.
        wheel.Initialize([.. scene.Game.Content.All<LaunchpadAppItem>().OrderBy(app => !appSwitch.IsThisApp(app))]);
        wheel.Opened += app => _ = appSwitch.OpenApp(app, Close);
        Element[] clouds = [FloatingCloud.Make(0.177f, 214, 0.62f, -7, 0.85f), FloatingCloud.Make(0.848f, 176, 0.5f, -5, 0.85f)];
        var hub = new Group("Hub")
        {
            planet.For(_ => Place(392, 1), portrait: _ => Place(576, 1.15f)),
        }.Holding(Enumerable.Range(0, Stars).Select(_ => SmallStar.Make())).Holding(clouds).Holding(
            wheel,
            new Button(icon: "back", clicked: Close).At(Anchor.TopLeft, 28, 27))
            .With(new Turner(planet, wheel, [.. clouds.Select(cloud => cloud.GameObject.Find<FloatingCloud>()!)]));
        hub.GameObject.IgnoresPause = true;
        scene.Add(new Canvas("Evening") { hub });

        void Close() => _ = navigator.GoToGame();

        // Sets planet and wheel together, so that the islands stay on the planet's edge. Needs the
        // planet to be in a canvas. With a spare height of 200, a top of 392 becomes 482.
        Element Place(float top, float size)
        {
            // In a tall window, move the planet down.
            (planet.Top, planet.Radius) = (wheel.Top, wheel.Radius) = (top + planet.Canvas!.SpareHeight * 0.45f, 960 * size);
            wheel.Scale = size;
            return planet;
        }
    }

    /// <summary>Turns the planet's waves with the islands, and pushes the clouds a little in the same direction.</summary>
    private sealed class Turner(Planet planet, RadialCarousel wheel, FloatingCloud[] clouds) : Component
    {
        private const float Pull = 60;

        private float before;

        protected override void LateUpdate()
        {
            planet.Angle = -wheel.Position * RadialCarousel.BetweenItems;
            // Moving from 0 to 0.05 places in 0.02 seconds gives 60 * -0.05 / 0.02 = -150, a push
            // to the left. A frame without elapsed time gives no wind, which avoids a division by
            // zero.
            var wind = GameObject.DeltaTime > 0 ? Pull * (before - wheel.Position) / GameObject.DeltaTime : 0;
            before = wheel.Position;
            foreach (var cloud in clouds) cloud.Wind = wind;
        }
    }
}
