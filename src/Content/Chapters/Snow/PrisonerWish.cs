using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// A prisoner shivers and dreams of something warm. When he has it, he wears it as a hat: it fits better than his own.
/// </summary>
public sealed class PrisonerWish : Component
{
    /// <summary>From the feet of a bishop to the tip of his hat, in units, and how large a mitten is there.</summary>
    private static readonly Vector2 Head = new(0.05f, 1.02f);
    private const float HatSize = 0.8f;

    /// <summary>Within so many squares the price hangs there.</summary>
    private const int Close = 2;

    /// <summary>How far he shivers, in units, and how often in a second.</summary>
    private const float Shiver = 0.012f;
    private const float Speed = 9;

    private readonly GameObject bubble;
    private readonly GameObject hat;

    [Inject] private readonly PlayerPieceSystem players = null!;

    private BoardJail? jail;
    private Vector2 place;

    /// <param name="picture">Of what he dreams.</param>
    public PrisonerWish(string picture)
    {
        bubble = new GameObject("Bubble", new ChessPieceBubble { Icon = picture });
        hat = new GameObject("Hat", new Sprite(picture) { Order = 1 }) { Position = Head, Scale = new Vector2(HatSize), Active = false };
    }

    /// <summary>From where one sees of what he dreams. Before his door one sees the price.</summary>
    public required IReadOnlyCollection<Cell> Near { get; init; }

    /// <summary>It belongs to the prisoner.</summary>
    public void Belong(BoardJail to)
    {
        jail = to;
        place = to.SellRoot!.Position;
        to.SellRoot.Add(hat);
        to.Opened += () => _ = Run(PutOn);
    }

    protected override void OnCreated()
    {
        GameObject.Add(bubble);
        bubble.Position = new Vector2(0.2f, 0.85f);
    }

    protected override void Update()
    {
        if (jail is not { SellRoot: { IsAlive: true } prisoner }) return;
        var isSeen = !jail.Open && players.Player.IfAlive() is { BoardPiece.Cell: var king } && Near.Contains(king) && !IsClose(king);
        if (isSeen && !bubble.Active) _ = Run(async () => await Tween(0.25, Ease.BackOut, t => bubble.Scale = new Vector2(t)));
        bubble.Active = isSeen;
        if (!jail.Open) prisoner.Position = place + new Vector2(Shiver * MathF.Sin((float)(Game.Clock.Time * Speed * Math.Tau)), 0);
    }

    private bool IsClose(Cell cell) => (cell - Cell.At(GameObject.WorldPosition)).Steps <= Close + 1;

    private async Task PutOn()
    {
        hat.Active = true;
        Game.Sounds.PlayAt(GameObject.WorldPosition, "cloth");
        await Tween(0.4, Ease.BackOut, t => hat.Scale = new Vector2(HatSize * t));
    }
}
