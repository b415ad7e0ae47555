namespace Pawnhollow.Rules;

/// <summary>
/// Creates an object that a map names. The catalogue has one template for each kind of object. The caller sets the position.
/// </summary>
public delegate GameObject ObjectTemplate(PlacementContext placementContext);
