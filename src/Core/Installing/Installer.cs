namespace Pawnhollow.Core;

/// <summary>Binds services that belong together. What it needs for that itself is filled in from the container first.</summary>
public abstract class Installer
{
    public virtual void Install(Container container)
    {
        container.Inject(this);
        InstallBindings(container);
    }

    protected abstract void InstallBindings(Container container);
}
