using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// The view of a battle that lies on one of many boards: the same as that board's, until it comes closer. On a single board the view stays
/// as it is.
/// </summary>
public sealed class BattleCamera : Component
{
    /// <summary>How near it comes: half the height that it shows.</summary>
    private const float CloseUp = 3;

    [Parent] private readonly Board field = null!;

    private VirtualCamera? camera;

    public void Show(bool isOn)
    {
        if (camera is not null) camera.GameObject.Active = isOn;
    }

    /// <summary>Stays near that place until it is switched off; then it looks as before.</summary>
    public void ComeClose(Vector2 place)
    {
        if (camera is not null) _ = camera.Run(() => ComeClose(camera, place));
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

    private static async Task ComeClose(VirtualCamera camera, Vector2 place)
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
