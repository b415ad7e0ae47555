namespace Pawnhollow.Shelf;

/// <summary>Forwards the events of animation clips on its object. Each callback is called once and then removed.</summary>
public sealed class AnimEventHandler : Component
{
    private readonly Dictionary<string, Action> waiting = [];

    public void RegisterEvent(string name, Action callback) => waiting[name] = waiting.GetValueOrDefault(name) + callback;

    /// <summary>Runs the callbacks for an event, then removes them. Clips call this with the name of the event.</summary>
    public void SendEvent(string name)
    {
        if (waiting.Remove(name, out var callbacks)) callbacks.Raise();
    }
}
