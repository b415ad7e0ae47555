namespace Pawnhollow.Engine;

/// <summary>Describes a scene: what its container holds and which objects it starts with.</summary>
public abstract class SceneTemplate
{
    /// <summary>Whether it only holds services for the scenes under it, such as those of a child, and is never seen itself.</summary>
    public virtual bool IsContext => false;

    /// <summary>Loads what takes time, such as pictures, while the scene before is still there. Report the way from 0 to 1.</summary>
    public virtual Task Prepare(Game game, IProgress<float> progress) => Task.CompletedTask;

    /// <summary>Binds the services of the scene, before anything in it exists.</summary>
    public virtual void Install(Container services)
    {
    }

    /// <summary>Adds the objects. They come to life together when this returns.</summary>
    public abstract void Build(Scene scene);
}
