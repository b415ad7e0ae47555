using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// The camera of a battle on one of several boards. It shows that board and can zoom in. On a single board there is none, and the current
/// camera stays.
/// </summary>
public sealed class BattleCamera : Component
{
    /// <summary>Half of the visible height when zoomed in, in units.</summary>
    private const float CloseUp = 3;

    [Parent] private readonly Board field = null!;

    private VirtualCamera? camera;

    public void Show(bool isOn)
    {
        if (camera is not null) camera.GameObject.Active = isOn;
    }

    /// <summary>Zooms in on a position until the camera is switched off, then restores its view.</summary>
    public void ZoomIn(Vector2 place)
    {
        if (camera is not null) _ = camera.Run(() => ZoomIn(camera, place));
    }

    protected override void OnCreated()
    {
        if (field.Parent is not { IsRoot: false } board) return;
        var view = BoardCameras.Around([.. board.Navigation, .. field.Navigation], always: true);
        camera = view.Get<VirtualCamera>();
        camera.FrameMode = VirtualCameraFrameMode.Fix;
        view.Active = false;
        GameObject.Add(view);
    }

    private static async Task ZoomIn(VirtualCamera camera, Vector2 place)
    {
        var (from, size) = (camera.GameObject.WorldPosition, camera.OrthographicSize);
        try
        {
            await Tween(0.6, Ease.QuadInOut, t =>
            {
                camera.GameObject.WorldPosition = Vector2.Lerp(from, place, t);
                camera.OrthographicSize = size + (CloseUp - size) * t;
            });
            await Until(() => false);
        }
        finally
        {
            if (camera.IsAlive) camera.GameObject.WorldPosition = from;
            camera.OrthographicSize = size;
        }
    }
}
