using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A particle system for dust, sparks, confetti or snow. If its object has nothing but particle systems, it is destroyed after the last
/// particle, so the code that creates a burst need not clean up.
/// </summary>
public sealed class Particles(params string[] pictures) : Visual
{
    /// <summary>The share of its lifetime after which a particle fades out.</summary>
    private const float FadeStart = 0.6f;

    private readonly List<Particle> particles = [];
    private readonly List<Picture> looks = [];
    private Random random = null!;
    private float elapsed;
    private float due;
    private bool isEmitting;
    private bool wasStopped;

    /// <summary>World position of the object to which the particles are relative, if <see cref="StaysInWorld"/>.</summary>
    private Vector2 origin;

    /// <summary>Number of particles that are emitted at once at the start.</summary>
    public int Burst { get; set; }

    /// <summary>Number of particles per second after the initial burst.</summary>
    public float Rate { get; set; }

    /// <summary>Duration of the emission in seconds; endless by default.</summary>
    public float Duration { get; set; } = float.PositiveInfinity;

    /// <summary>Lifetime of a particle in seconds.</summary>
    public FloatRange Life { get; set; } = 1;

    /// <summary>Initial speed in world units per second.</summary>
    public FloatRange Speed { get; set; }

    /// <summary>Initial direction in degrees: 0 is to the right, 90 upwards.</summary>
    public FloatRange Direction { get; set; } = (0, 360);

    /// <summary>Change of the velocity per second; downwards for particles that fall.</summary>
    public Vector2 Acceleration { get; set; }

    /// <summary>The share of its speed that a particle loses per second, from 0 to 1.</summary>
    public float Drag { get; set; }

    /// <summary>Size of the box in which particles appear, in world units.</summary>
    public Vector2 Area { get; set; }

    public FloatRange Size { get; set; } = 1;

    /// <summary>Size at the end of the lifetime, relative to the initial size.</summary>
    public float EndScale { get; set; } = 1;

    /// <summary>Initial rotation in degrees.</summary>
    public FloatRange Turn { get; set; }

    /// <summary>Rotation speed in degrees per second.</summary>
    public FloatRange Spin { get; set; }

    /// <summary>Whether the emission starts with as many particles as if it had run for a while, such as for snow.</summary>
    public bool Prewarm { get; set; }

    /// <summary>Whether particles stay where they are when the object moves, such as for a trail. Otherwise, they move with it.</summary>
    public bool StaysInWorld { get; init; }

    /// <summary>Whether the object is kept after the last particle, to play again.</summary>
    public bool KeepWhenDone { get; set; }

    public bool IsPaused { get; private set; }

    /// <summary>Whether there are particles, or more will be emitted. False during a pause.</summary>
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
            return all;
        }
    }

    /// <summary>Starts all particle systems of this object and of those below it, or resumes them after a pause.</summary>
    public void Play()
    {
        foreach (var one in GameObject.AllBelow<Particles>()) one.Begin();
    }

    /// <summary>Pauses all particle systems of this object and of those below it.</summary>
    public void Pause()
    {
        foreach (var one in GameObject.AllBelow<Particles>()) one.IsPaused = true;
    }

    /// <summary>
    /// Stops the emission of all particle systems of this object and of those below it. Existing particles live to their end.
    /// </summary>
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
        origin = GameObject.WorldPosition;
        Begin();
    }

    protected override void Update()
    {
        if (IsPaused) return;
        Move(GameObject.DeltaTime);
        if (isEmitting || particles.Count > 0 || wasStopped || KeepWhenDone || elapsed == 0) return;
        if (GameObject.Components.All(component => component is Particles { IsPlaying: false }) && GameObject.Children.Count == 0) GameObject.Destroy();
    }

    protected override void LateUpdate() => StayInWorld();

    protected internal override void Draw(SKCanvas canvas)
    {
        var matrix = canvas.TotalMatrix;
        foreach (var particle in particles)
        {
            var age = particle.Age / particle.Life;
            canvas.SetMatrix(matrix);
            canvas.Translate(particle.Position.X * Units.PixelsPerUnit, -particle.Position.Y * Units.PixelsPerUnit);
            if (particle.Turn != 0) canvas.RotateDegrees(-particle.Turn);
            canvas.Scale(particle.Size * (1 + (EndScale - 1) * age));
            particle.Look.Draw(canvas, Tint, Opacity * (age <= FadeStart ? 1 : (1 - age) / (1 - FadeStart)));
        }
    }

    /// <summary>Moves existing particles back by the distance that the object has moved, if <see cref="StaysInWorld"/>.</summary>
    private void StayInWorld()
    {
        if (!StaysInWorld || GameObject.WorldPosition == origin) return;
        var back = GameObject.ToLocal(origin);
        origin = GameObject.WorldPosition;
        foreach (ref var particle in CollectionsMarshal.AsSpan(particles)) particle.Position += back;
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
        // Otherwise, the new particle would also be moved back.
        StayInWorld();
        var position = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * Area;
        var (sine, cosine) = MathF.SinCos(Pick(Direction) * MathF.PI / 180);
        particles.Add(new Particle
        {
            Look = looks[random.Next(looks.Count)],
            Position = position,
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
