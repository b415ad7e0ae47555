namespace Pawnhollow.Core;

/// <summary>Binds services that belong together. Its own [Inject] members are filled first.</summary>
public abstract class Installer
{
    public virtual void Install(Container container)
    {
        container.Inject(this);
        InstallBindings(container);
    }

    protected abstract void InstallBindings(Container container);
}
