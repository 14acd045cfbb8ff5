namespace Streethaul.Engine;

/// <summary>Base of the records that content/ fills: the constructor's values are the defaults.</summary>
public abstract class AssetRecord
{
    public string Name = "";
}
