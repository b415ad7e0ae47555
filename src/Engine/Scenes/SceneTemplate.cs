namespace Pawnhollow.Engine;

/// <summary>Describes a scene: its services and the objects with which it starts.</summary>
public abstract class SceneTemplate
{
    /// <summary>
    /// Whether the scene only provides services for its child scenes, such as those of a profile, and is never visible itself.
    /// </summary>
    public virtual bool IsContext => false;

    /// <summary>Loads resources such as pictures while the previous scene is still there. Report the progress from 0 to 1.</summary>
    public virtual Task Prepare(Game game, IProgress<float> progress) => Task.CompletedTask;

    /// <summary>Binds the services of the scene, before any of its objects exists.</summary>
    public virtual void Install(Container services)
    {
    }

    /// <summary>Adds the objects. They are created and enabled together when this method returns.</summary>
    public abstract void Build(Scene scene);
}
