namespace Pawnhollow.Core;

/// <summary>An installer that guarantees a binding for <typeparamref name="T"/>, and throws if there is none in the end.</summary>
public abstract class Installer<T> : Installer
{
    public sealed override void Install(Container container)
    {
        base.Install(container);
        if (!container.Has<T>()) throw new InjectionException($"{GetType().Name} does not bind a type {typeof(T).Name}");
    }
}
