namespace Pawnhollow;

/// <summary>Where the child looks: it follows somebody, unless a virtual camera is on.</summary>
public class CameraSystem : Component
{
    public Thing? Follow { get; set; }
}
