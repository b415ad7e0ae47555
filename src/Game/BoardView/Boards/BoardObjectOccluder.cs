namespace Pawnhollow;

/// <summary>Makes a tall object translucent while it hides a piece listed in <see cref="BoardOccluder"/>, such as the player's.</summary>
/// <param name="behind">Area in which the object hides pieces, relative to its position.</param>
public sealed class BoardObjectOccluder(Area behind) : Component
{
    [Self] private readonly BoardObjectRenderer occludedRenderer = null!;

    private BoardOccluder? board;
    private bool isInView;
    private bool isOccluded;

    /// <summary>Opacity of the object while it hides a piece, 0 to 1.</summary>
    public float FadeAlpha { get; init; } = 0.3f;

    /// <summary>Duration of the fade in either direction, in seconds.</summary>
    public double FadeDuration { get; init; } = 0.5;

    protected override void OnCreated()
    {
        board = GameObject.FindAbove<BoardOccluder>();
        // Update skips the check while the object is outside the window.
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
