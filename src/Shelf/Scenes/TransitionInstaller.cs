namespace Pawnhollow.Shelf;

/// <summary>Binds the transition manager and its default cover.</summary>
/// <param name="template">The name of the <see cref="TransitionerTemplate"/>.</param>
public sealed class TransitionInstaller(string template) : Installer<ITransitionerManager>
{
    protected override void InstallBindings(Container container)
    {
        if (!container.Has<ITransitioner>()) container.Bind<SceneTransitioner>().As<ITransitioner>().With(template).AsTransient();
        if (!container.Has<ITransitionerManager>()) container.Bind<TransitionerManager>().As<ITransitionerManager>();
    }
}
