namespace Pawnhollow.Tests;

public sealed partial class TestGame
{
    /// <summary>What the child would see now.</summary>
    public Snapshot Look() => Game.Display.Snapshot();

    /// <summary>Saves what the child would see now under pictures/ beside the test program, to be looked at.</summary>
    public void Save(string name)
    {
        using var snapshot = Look();
        snapshot.Save(Path.Combine(AppContext.BaseDirectory, "pictures", name + ".png"));
    }
}
