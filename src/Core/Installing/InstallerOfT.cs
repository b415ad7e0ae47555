namespace Pawnhollow.Core;

/// <summary>An installer that promises a contract: whatever it binds, that one is bound afterwards.</summary>
public abstract class Installer<T> : Installer
{
    public sealed override void Install(Container container)
    {
        base.Install(container);
        if (!container.Has<T>()) throw new InjectionException($"{GetType().Name} does not bind a type {typeof(T).Name}");
    }
}
