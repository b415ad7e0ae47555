namespace Pawnhollow.Rules;

/// <summary>Makes what a map names: content has one for each kind of thing. It need not place the thing.</summary>
public delegate GameObject ObjectTemplate(PlacementContext placementContext);
