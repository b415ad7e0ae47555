namespace Pawnhollow.Content;

/// <summary>Ducks under whoever flies over it, and tosses back who stops on it.</summary>
public sealed class Jellyfish : Component
{
    [Self] private readonly SpringBack back = null!;
    [Child] private readonly Animator animator = null!;

    protected override void Created()
    {
        back.SensorEntered += _ => Show("Duck");
        back.Struck += _ => Show("Bounce");
    }

    private Task Show(string state)
    {
        _ = animator.Play(state);
        return Task.CompletedTask;
    }
}
