using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Many small pictures that fly up, fall and fade: dust, sparks, confetti, snow. An object that holds nothing else goes away
/// with the last of them, so the code that makes a burst can forget it.
/// </summary>
/// <example><code>
/// new GameObject("Dust", new Particles("effects/dust") { Burst = 8, Speed = (0.6f, 1.4f), Direction = (20, 160), Life = (0.3f, 0.6f) });
/// </code></example>
public sealed class Particles(params string[] pictures) : Visual
{
    private readonly List<Particle> particles = [];
    private readonly List<Picture> looks = [];
    private Random random = null!;
    private float elapsed;
    private float due;
    private bool isEmitting;
    private bool wasStopped;

    /// <summary>How many come at once at the beginning.</summary>
    public int Burst { get; set; }

    /// <summary>How many follow in a second.</summary>
    public float Rate { get; set; }

    /// <summary>How long they follow, in seconds; for ever when nothing is said.</summary>
    public float Duration { get; set; } = float.PositiveInfinity;

    /// <summary>How long each of them is seen, in seconds.</summary>
    public FloatRange Life { get; set; } = 1;

    /// <summary>In units of the world in a second.</summary>
    public FloatRange Speed { get; set; }

    /// <summary>In degrees: 0 is to the right, 90 upwards.</summary>
    public FloatRange Direction { get; set; } = (0, 360);

    /// <summary>How their speed changes in a second: downwards for what falls.</summary>
    public Vector2 Acceleration { get; set; }

    /// <summary>Which part of its speed the air takes from each of them in a second.</summary>
    public float Drag { get; set; }

    /// <summary>They begin anywhere in a box of this size, in units of the world.</summary>
    public Vector2 Area { get; set; }

    public FloatRange Size { get; set; } = 1;

    /// <summary>The size at its end, measured by that at its beginning.</summary>
    public float EndScale { get; set; } = 1;

    /// <summary>How each of them lies at first, in degrees.</summary>
    public FloatRange Turn { get; set; }

    /// <summary>In degrees in a second.</summary>
    public FloatRange Spin { get; set; }

    /// <summary>From which part of its life on it fades away; 1 for never.</summary>
    public float FadeStart { get; set; } = 0.6f;

    /// <summary>Whether as many as ever are there from the first moment on, as with snow.</summary>
    public bool Prewarm { get; set; }

    /// <summary>Whether they stay where they are when the object moves on.</summary>
    public bool UsesWorldSpace { get; set; }

    /// <summary>Whether it begins by itself.</summary>
    public bool PlaysAtStart { get; set; } = true;

    /// <summary>Whether the object stays when the last one is gone, to play again.</summary>
    public bool KeepWhenDone { get; set; }

    public bool IsPaused { get; private set; }

    /// <summary>Whether any of them moves, or is still to come.</summary>
    public bool IsPlaying => !IsPaused && (isEmitting || particles.Count > 0);

    public override SKRect Bounds
    {
        get
        {
            if (particles.Count == 0) return SKRect.Empty;
            var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
            var largest = 0f;
            foreach (var particle in particles)
            {
                low = Vector2.Min(low, particle.Position);
                high = Vector2.Max(high, particle.Position);
                largest = Math.Max(largest, particle.Size * Math.Max(1, EndScale));
            }
            var reach = looks.Max(look => Math.Max(look.Bounds.Width, look.Bounds.Height)) * largest;
            var all = new SKRect(
                low.X * Units.PixelsPerUnit, -high.Y * Units.PixelsPerUnit, high.X * Units.PixelsPerUnit, -low.Y * Units.PixelsPerUnit);
            all.Inflate(reach, reach);
            return UsesWorldSpace ? ToObject.Around(all) : all;
        }
    }

    /// <summary>From the drawing units of the world to those of the object.</summary>
    private Matrix3x2 ToObject =>
        Matrix3x2.Invert(Units.FromDrawing * GameObject.WorldMatrix, out var back) ? Units.FromDrawing * back : Matrix3x2.Identity;

    /// <summary>Begins anew, or goes on after a pause, with all others on its object and below it.</summary>
    public void Play()
    {
        foreach (var one in GameObject.AllBelow<Particles>()) one.Begin();
    }

    /// <summary>Holds all of them where they are.</summary>
    public void Pause()
    {
        foreach (var one in GameObject.AllBelow<Particles>()) one.IsPaused = true;
    }

    /// <summary>No more come; those that fly come to their end.</summary>
    public void Stop()
    {
        foreach (var one in GameObject.AllBelow<Particles>()) (one.isEmitting, one.wasStopped) = (false, true);
    }

    protected override void OnCreated()
    {
        random = new Random(Game.Random.Int(0, int.MaxValue));
        looks.AddRange(pictures.Select(name => Game.Content.Get<Picture>(name)));
    }

    protected override void OnStarted()
    {
        if (PlaysAtStart) Begin();
    }

    protected override void Update()
    {
        if (IsPaused) return;
        Move(GameObject.DeltaTime);
        if (isEmitting || particles.Count > 0 || wasStopped || KeepWhenDone || elapsed == 0) return;
        if (GameObject.Components.All(component => component is Particles { IsPlaying: false }) && GameObject.Children.Count == 0) GameObject.Destroy();
    }

    protected internal override void Draw(SKCanvas canvas)
    {
        var place = canvas.TotalMatrix;
        if (UsesWorldSpace) place = place.PreConcat(ToObject.ToSkia());
        foreach (var particle in particles)
        {
            var age = particle.Age / particle.Life;
            canvas.SetMatrix(place);
            canvas.Translate(particle.Position.X * Units.PixelsPerUnit, -particle.Position.Y * Units.PixelsPerUnit);
            if (particle.Turn != 0) canvas.RotateDegrees(-particle.Turn);
            canvas.Scale(particle.Size * (1 + (EndScale - 1) * age));
            particle.Look.Draw(canvas, Tint, Opacity * (age <= FadeStart ? 1 : (1 - age) / (1 - FadeStart)));
        }
    }

    private void Begin()
    {
        if (IsPaused)
        {
            IsPaused = false;
            return;
        }
        if (isEmitting) return;
        (isEmitting, wasStopped, elapsed, due) = (true, false, 0, 0);
        for (var i = 0; i < Burst; i++) Emit();
        if (!Prewarm) return;
        for (var time = 0f; time < Life.To; time += 0.1f) Move(0.1f);
    }

    private void Move(float seconds)
    {
        if (isEmitting)
        {
            elapsed += seconds;
            due += Rate * seconds;
            for (; due >= 1; due--) Emit();
            isEmitting = Rate > 0 && elapsed < Duration;
        }
        var slowed = MathF.Pow(1 - Math.Clamp(Drag, 0, 1), seconds);
        var all = CollectionsMarshal.AsSpan(particles);
        var left = 0;
        foreach (ref var particle in all)
        {
            particle.Age += seconds;
            if (particle.Age >= particle.Life) continue;
            particle.Velocity = (particle.Velocity + Acceleration * seconds) * slowed;
            particle.Position += particle.Velocity * seconds;
            particle.Turn += particle.Spin * seconds;
            all[left++] = particle;
        }
        particles.RemoveRange(left, particles.Count - left);
    }

    private void Emit()
    {
        if (looks.Count == 0) return;
        var start = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * Area;
        var (sine, cosine) = MathF.SinCos(Pick(Direction) * MathF.PI / 180);
        particles.Add(new Particle
        {
            Look = looks[random.Next(looks.Count)],
            Position = UsesWorldSpace ? GameObject.ToWorld(start) : start,
            Velocity = new Vector2(cosine, sine) * Pick(Speed),
            Size = Pick(Size),
            Turn = Pick(Turn),
            Spin = Pick(Spin),
            Life = Math.Max(Pick(Life), 0.001f),
        });
    }

    private float Pick(FloatRange range) => range.At(random.NextSingle());

    private struct Particle
    {
        public Picture Look;
        public Vector2 Position;
        public Vector2 Velocity;
        public float Size;
        public float Turn;
        public float Spin;
        public float Age;
        public float Life;
    }
}
