using System.Numerics;

namespace Pawnhollow;

/// <summary>Button with a rotating globe that leads to the other games of the publisher.</summary>
public sealed class OtherGamesButton : Element
{
    /// <summary>Distance by which the globe moves down with the pressed button.</summary>
    private const float Depth = 5;

    private readonly Button button;
    private readonly Group ball = MakeBall();

    public OtherGamesButton(Action clicked) : base("Small world")
    {
        button = new Button("round-button", clicked: clicked, name: "other games");
        ball.Touchable = false;
        this.Sized(76, 80).Holding(button.Fill(), ball.At(Anchor.Middle, 0, 4));
    }

    /// <summary>Creates only the globe, 60 canvas units wide.</summary>
    public static Group MakeBall() => new("Ball")
    {
        new FixedSizeImage("apps/sea#ball").At(Anchor.Middle),
        new FixedSizeImage("apps/sea#ball-land").At(Anchor.Middle).With(new Rotation()),
        new FixedSizeImage("apps/sea#ball-shade").At(Anchor.Middle),
    };

    protected override void LateUpdate() =>
        ball.Shift = new Vector2(0, button.TouchArea.IsHeld && button.TouchArea.IsHovered && button.IsUsable ? -Depth : 0);

    private sealed class Rotation : Component
    {
        /// <summary>Rotation speed of the globe, in degrees per second.</summary>
        private const float Speed = 10;

        protected override void Update() => GameObject.Rotation -= Speed * GameObject.DeltaTime;
    }
}
