using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>
/// Shows the version of the game in a corner of the first screen. After an update, a school can check it there without a login.
/// </summary>
public sealed class VersionTag(Vector2 corner) : Group("Version")
{
    [Inject] private readonly AppInfo app = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        Add(new Tag(app.FullVersion ?? "", name: "version").At(corner, 30, 20));
    }
}
