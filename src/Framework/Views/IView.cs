namespace Pawnhollow.Framework;

/// <summary>A part of the screen that comes and goes.</summary>
public interface IView
{
    /// <summary>Whether it is there, or on its way. Setting it is the same as <see cref="SetVisible"/>.</summary>
    bool Visible { get; set; }

    /// <summary>It comes or goes, and did the opposite before.</summary>
    event Action<IView> VisibleChanged;

    /// <summary>Lets it come or go. <see cref="Settled"/> waits until it has.</summary>
    void SetVisible(bool visible);

    /// <summary>Until it stands there or is gone, also when it is called back meanwhile.</summary>
    Task Settled();
}
