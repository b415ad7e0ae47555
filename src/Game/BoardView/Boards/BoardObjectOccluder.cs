namespace Pawnhollow;

/// <summary>Lets the child see through something tall as long as a piece that matters stands behind it.</summary>
/// <param name="behind">Where that piece is hidden, seen from the object.</param>
public sealed class BoardObjectOccluder(Area behind) : Component
{
    [Self] private readonly BoardObjectRenderer occludedRenderer = null!;

    private BoardOccluder? board;
    private bool isInView;
    private bool isOccluded;

    /// <summary>How much of it is left then, from 0 to 1.</summary>
    public float FadeAlpha { get; init; } = 0.3f;

    /// <summary>Seconds for either way.</summary>
    public double FadeDuration { get; init; } = 0.5;

    protected override void OnCreated()
    {
        board = GameObject.FindAbove<BoardOccluder>();
        // What is out of the window stays as it is.
        if (occludedRenderer.Visuals.FirstOrDefault() is { } body) body.InViewChanged += inView => isInView = inView;
    }

    protected override void Update()
    {
        if (!isInView || board is null) return;
        var hides = board.Occludees.Any(target => behind.Contains(GameObject.ToLocal(target.WorldPosition)));
        if (hides == isOccluded) return;
        isOccluded = hides;
        StopRoutines();
        var (from, to) = (occludedRenderer.Alpha, hides ? FadeAlpha : 1);
        _ = Run(async () => await Tween(FadeDuration, Ease.QuadOut, t => occludedRenderer.Alpha = from + (to - from) * t));
    }
}
