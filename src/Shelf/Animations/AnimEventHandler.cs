namespace Pawnhollow.Shelf;

/// <summary>Tells others that a clip on its object has come to a moment. Who waits for that hears of it once.</summary>
public sealed class AnimEventHandler : Component
{
    private readonly Dictionary<string, Action> waiting = [];

    public void RegisterEvent(string name, Action callback) => waiting[name] = waiting.GetValueOrDefault(name) + callback;

    /// <summary>Called by the clips, with the name of the moment.</summary>
    public void SendEvent(string name)
    {
        if (waiting.Remove(name, out var callbacks)) callbacks.Raise();
    }
}
