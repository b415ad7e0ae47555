namespace Pawnhollow.Galleries;

/// <summary>Emits confetti repeatedly.</summary>
public sealed class Fountain : Component
{
    protected override void OnStarted() => _ = Run(async () =>
    {
        while (true)
        {
            GameObject.Add(new GameObject("Confetti", new Particles("effects/confetti-gold", "effects/confetti-coral", "effects/confetti-green")
            {
                Burst = 30,
                Speed = (1.5f, 3),
                Direction = (65, 115),
                Acceleration = new(0, -4),
                Turn = (0, 360),
                Spin = (-400, 400),
                Life = (0.8f, 1.2f),
                Order = 1,
            }));
            await Seconds(1.5);
        }
    });
}
