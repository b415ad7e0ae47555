using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Plays a <see cref="Cutscene"/> on a stage of 1280 × 720. A narrow window cuts off the sides; if it is narrower than
/// <see cref="Cutscene.SafeWidth"/>, the stage shrinks.
/// </summary>
public sealed class CutsceneView : Element
{
    // Scale, rotation in degrees and width of the paper border of a picture with CutsceneShot.PhotoBackdrop.
    private const float PictureSize = 0.66f;
    private const float PictureTurn = 4;
    private const float PictureEdge = 44;

    /// <summary>Number of turns of a <see cref="Cue.Spiral"/>.</summary>
    private const float SpiralTurns = 2.5f;

    /// <summary>Height at which particles appear above the feet, at scale 1.</summary>
    private const float HeadHeight = 130;

    /// <summary>Radius around a character in which it can be touched.</summary>
    private const float TouchRadius = 64;

    private readonly Cutscene cutscene;
    private readonly Group table = new("Table");
    private readonly Group picture = new("Picture");
    private readonly SolidColour paper = new() { Colour = InterfaceColours.Cream };
    private readonly Group frame = new("Frame");
    private readonly Group view = new("View");
    private readonly Group backdrops = new("Backdrops");
    private readonly LightOverlay lightOverlay = new();
    private readonly PageTurnTransition page = new();
    private readonly GameObject actors = new("Actors");
    private readonly GameObject bursts = new("Bursts");
    private readonly Dictionary<string, GameObject> cast = [];
    private readonly Dictionary<string, Element> built = [];
    private readonly HashSet<string> answering = [];

    private SoundSource? music;
    private Routine? cameraMove;
    private float? middle;
    private bool isPlaying;

    /// <param name="cutscene">The cutscene to play.</param>
    public CutsceneView(Cutscene cutscene) : base("Stage")
    {
        this.cutscene = cutscene;
        GameObject.IgnoresPause = true;
        this.Sized(Units.ReferenceSize.X, Units.ReferenceSize.Y).At(Anchor.Middle);
        view.Holding(backdrops, lightOverlay.Fill());
        view.Add(actors);
        view.Add(bursts);
        paper.Fill(-PictureEdge, -PictureEdge, -PictureEdge, -PictureEdge).GameObject.Active = false;
        this.Holding(table, picture.Holding(paper, frame.Holding(view)), page);
    }

    /// <summary>Plays the cutscene from the start. The last shot stays on the screen.</summary>
    public async Task Play()
    {
        isPlaying = true;
        try
        {
            await PlayScenes();
        }
        finally
        {
            isPlaying = false;
        }
    }

    /// <summary>Plays the reaction of the nearest character in reach that has one.</summary>
    /// <param name="point">Position in the window, in pixels.</param>
    public void Touch(Vector2 point)
    {
        var place = view.FromScreen(point);
        var (who, cue) = cutscene.Reactions.Where(one => cast.TryGetValue(one.Key, out var actor) && actor.Active && DistanceTo(actor) < TouchRadius)
            .OrderBy(one => DistanceTo(cast[one.Key])).FirstOrDefault();
        if (who is not null && answering.Add(who)) _ = Run(Answer);

        float DistanceTo(GameObject actor) => Vector2.Distance(actor.Position, place);

        async Task Answer()
        {
            if (cue.Sound is { } sound) Game.Sounds.Play(sound, cue.Volume);
            await Animate(cast[who], cue);
            answering.Remove(who);
        }
    }

    /// <summary>Called by the clips of doors and gates, which expect this method. Nothing to do here.</summary>
    public void OpeningFinished()
    {
    }

    protected override void LateUpdate()
    {
        // Ambient animations slow down without input, which is normal during a cutscene. Keep their speed.
        if (isPlaying) Game.Clock.Ambient.Reset();
        var seen = middle ?? cutscene.SafeWidth;
        GameObject.Scale = new Vector2(Math.Min(1, (Canvas?.Size.X ?? seen) / seen));
    }

    private async Task PlayScenes()
    {
        var start = Game.Clock.RealTime;
        foreach (var shot in cutscene.Shots)
        {
            if (shot.TurnsPage)
            {
                await page.Capture();
                _ = Run(page.Turn);
            }
            StartShot(shot);
            foreach (var cue in shot.Cues.OrderBy(cue => cue.At))
            {
                // Wait for the planned time instead of adding up frame times, or the puppets would fall behind the music.
                if (Game.Clock.RealTime - start < cue.At) await Until(() => Game.Clock.RealTime - start >= cue.At);
                ApplyCue(cue);
            }
            start += shot.Seconds;
            await Until(() => Game.Clock.RealTime >= start);
        }
    }

    private void StartShot(CutsceneShot shot)
    {
        middle = shot.SafeWidth;
        if (shot.Backdrop is { } backdrop) ShowBackdrop(backdrops, backdrop);
        if (shot.PhotoBackdrop is { } under) _ = Run(() => ShowAsPicture(under));
        if (shot.VisibleActors is { } there)
        {
            foreach (var (who, actor) in cast) actor.Active = there.Contains(who);
            // Particles must not outlive their character.
            foreach (var burst in bursts.Children.ToArray()) burst.Destroy();
        }
        if (shot.Music is { } song) PlayMusic(song);
        if (shot.Light is { } light)
        {
            var before = lightOverlay.Light;
            _ = Run(() => Change(shot.Change, t => lightOverlay.Light = Blend(before, light, t)));
        }
        if (shot.ViewFrom is var (startX, startY, startZoom))
        {
            cameraMove?.Stop();
            (view.GameObject.Scale, view.Shift) = (new Vector2(startZoom), new Vector2(-startX, -startY) * startZoom);
        }
        if (shot.View is var (x, y, zoom))
        {
            var (from, size) = (view.Shift, view.GameObject.Scale.X);
            cameraMove?.Stop();
            cameraMove = Run(() => Change(shot.Change, t =>
            {
                view.GameObject.Scale = new Vector2(float.Lerp(size, zoom, t));
                view.Shift = Vector2.Lerp(from, new Vector2(-x, -y) * zoom, t);
            }));
        }
    }

    private void ShowBackdrop(Group where, string name)
    {
        if (!built.ContainsKey(name)) where.Add(built[name] = cutscene.Backdrops[name]());
        foreach (var backdrop in where.GameObject.Children) backdrop.Active = backdrop == built[name].GameObject;
    }

    /// <summary>
    /// Shows the stage as a frozen picture on the backdrop <paramref name="under"/>, or returns to the stage if that is empty.
    /// </summary>
    private async Task ShowAsPicture(string under)
    {
        var isPicture = under.Length > 0;
        if (isPicture) ShowBackdrop(table, under);
        table.GameObject.Active = paper.GameObject.Active = frame.Clips = isPicture;
        if (isPicture)
        {
            await Tween(0.4, Ease.QuadOut, t =>
                (picture.GameObject.Scale, picture.GameObject.Rotation) = (new Vector2(1 + (PictureSize - 1) * t), PictureTurn * t));
        }
        else (picture.GameObject.Scale, picture.GameObject.Rotation) = (Vector2.One, 0);
        foreach (var animator in actors.AllBelow<Animator>(includeInactive: true)) animator.Speed = isPicture ? 0 : 1;
    }

    private void ApplyCue(Cue cue)
    {
        if (cue.Sound is { } sound) Game.Sounds.Play(sound, cue.Volume);
        if (cue.Who.Length == 0) return;
        var actor = GetActor(cue.Who);
        actor.Active = true;
        if (cue.Position is var (x, y)) actor.Position = PlaceOf(x, y);
        var isOnWay = cue.MoveTo is not null || cue.Spiral is not null;
        if (cue.Size is { } size && !isOnWay && cue.Rotation is null) actor.Scale = new Vector2(size);
        foreach (var puppet in actor.AllBelow<Puppet>())
        {
            if (cue.LooksLeft is { } isLeft) puppet.LooksLeft = isLeft;
            if (cue.ShowParts is { } shown) puppet.Show(shown);
            if (cue.HideParts is { } hidden) puppet.Show(hidden, false);
        }
        var animator = actor.FindBelow<Animator>();
        if (animator is not null && (cue.Clip ?? cue.AdditiveClip) is not null) animator.Volume = cue.Volume;
        if (cue.Clip is { } clip) _ = animator?.Play(clip);
        if (cue.AdditiveClip is { } more) _ = animator?.PlayAdditive(more);
        if (cue.Particles is { } burst)
        {
            bursts.Add(new GameObject("Burst", burst())
            {
                Position = actor.Position + new Vector2(0, HeadHeight * actor.Scale.Y),
                Scale = new Vector2(Units.PixelsPerUnit),
            });
        }
        if (isOnWay || cue.Rotation is not null || cue.Opacity is not null) _ = Run(() => Animate(actor, cue));
        Sort();
    }

    private async Task Animate(GameObject actor, Cue cue)
    {
        var (from, size, turn) = (actor.Position, actor.Scale.X, actor.Rotation);
        var to = cue.MoveTo is var (x, y) ? PlaceOf(x, y) : from;
        var visuals = actor.AllBelow<Visual>().ToArray();
        var start = MathF.Atan2(from.Y, from.X) / MathF.Tau;
        var seen = visuals.FirstOrDefault()?.Opacity ?? 1;
        await Change(cue.Duration, cue.Ease, t =>
        {
            actor.Position = cue.Spiral is var (near, far)
                ? PointOnCircle(float.Lerp(near, far, t), start + SpiralTurns * t * t)
                : Vector2.Lerp(from, to, t) + new Vector2(0, 4 * cue.Height * t * (1 - t));
            actor.Scale = new Vector2(float.Lerp(size, cue.Size ?? size, t));
            actor.Rotation = float.Lerp(turn, cue.Rotation ?? turn, t);
            if (cue.Opacity is not { } aim) return;
            foreach (var visual in visuals) visual.Opacity = float.Lerp(seen, aim, t);
        });
        Sort();
    }

    private GameObject GetActor(string name)
    {
        if (cast.TryGetValue(name, out var actor)) return actor;
        actor = cast[name] = cutscene.Cast[name]();
        actor.Name = name;
        actors.Add(actor);
        return actor;
    }

    /// <summary>Sorts the characters: those further down are in front.</summary>
    private void Sort()
    {
        foreach (var (index, actor) in actors.Children.OrderByDescending(actor => actor.Position.Y).ToArray().Index()) actor.SiblingIndex = index;
    }

    /// <summary>Plays the music of the cutscene. It keeps its volume while the caller attenuates all other music.</summary>
    private void PlayMusic(string name)
    {
        music?.GameObject.Destroy();
        music = null;
        if (name.Length == 0) return;
        music = new SoundSource($"music/{name}") { Volume = 0.6f, Loop = true, PlaysFromStart = true, FadeTime = AudioPlayer.FadeTime };
        GameObject.Add(new GameObject("Music of the play", music));
    }

    /// <summary>Position on a circle seen in perspective from above.</summary>
    /// <param name="distance">Distance from the centre.</param>
    /// <param name="round">Position on the circle, in turns.</param>
    private static Vector2 PointOnCircle(float distance, float round) =>
        distance * new Vector2(MathF.Cos(round * MathF.Tau), 0.45f * MathF.Sin(round * MathF.Tau));

    private static Vector2 PlaceOf(float x, float y) => new(x, y - Units.ReferenceSize.Y / 2);

    private static Task Change(double seconds, Action<float> step) => Change(seconds, Ease.QuadInOut, step);

    private static async Task Change(double seconds, Ease ease, Action<float> step)
    {
        if (seconds <= 0) step(1);
        else await Tween(seconds, ease, step);
    }

    private static SKColor Blend(SKColor from, SKColor to, float t) => new(
        Mix(from.Red, to.Red, t), Mix(from.Green, to.Green, t), Mix(from.Blue, to.Blue, t));

    private static byte Mix(byte from, byte to, float t) => (byte)(from + (to - from) * t + 0.5f);
}
