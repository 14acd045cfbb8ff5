/*
 * Accepts features of type T or a derived type; null fails.
 */
namespace Streethaul.Tiles;

public sealed class FeatureIsOfClass<T> : FeatureCondition where T : Feature
{
    public override bool Check(Feature? input) => input is T;
}
