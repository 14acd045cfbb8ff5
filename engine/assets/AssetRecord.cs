namespace Streethaul.Engine;

/// <summary>Base of the data records that content/ fills. The values set in the class are the defaults.</summary>
public abstract class AssetRecord
{
    public string Name = "";
}
