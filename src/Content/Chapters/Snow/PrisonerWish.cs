using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>A prisoner who shivers and dreams of something warm. When he gets it, he wears it as a hat.</summary>
public sealed class PrisonerWish : Component
{
    /// <summary>Position of the tip of a bishop's hat above its feet, in units, and the scale of a mitten there.</summary>
    private static readonly Vector2 Head = new(0.05f, 1.02f);
    private const float HatSize = 0.8f;

    /// <summary>Distance from the price, in cells, up to which the price is visible. The price is one cell in front of the jail.</summary>
    private const int PriceRange = 2;

    /// <summary>Distance by which the prisoner shivers, in units, and number of movements per second.</summary>
    private const float Shiver = 0.012f;
    private const float Speed = 9;

    private const string Dream = "items/mitten";

    private readonly GameObject bubble = new("Bubble", new ChessPieceBubble { Icon = Dream });
    private readonly GameObject hat =
        new("Hat", new Sprite(Dream) { Order = 1 }) { Position = Head, Scale = new Vector2(HatSize), Active = false };

    [Inject] private readonly PlayerPieceSystem players = null!;

    private BoardJail? jail;
    private Vector2 place;

    /// <summary>The cells from which the player sees his dream. Near the jail, the price is visible instead.</summary>
    public required IReadOnlyCollection<Cell> Near { get; init; }

    /// <summary>Adds the dream to the prisoner of this jail.</summary>
    public void AttachTo(BoardJail to)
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
        var isSeen = !jail.Open && players.Player is { BoardPiece.Cell: var king } && Near.Contains(king) && !IsClose(king);
        if (isSeen && !bubble.Active) _ = Run(async () => await Tween(0.25, Ease.BackOut, t => bubble.Scale = new Vector2(t)));
        bubble.Active = isSeen;
        if (!jail.Open) prisoner.Position = place + new Vector2(Shiver * MathF.Sin((float)(Game.Clock.Time * Speed * Math.Tau)), 0);
    }

    private bool IsClose(Cell cell) => (cell - Cell.At(GameObject.WorldPosition)).Steps <= PriceRange + 1;

    private async Task PutOn()
    {
        hat.Active = true;
        Game.Sounds.PlayAt(GameObject.WorldPosition, "cloth");
        await Tween(0.4, Ease.BackOut, t => hat.Scale = new Vector2(HatSize * t));
    }
}
