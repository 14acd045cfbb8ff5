/*
 * Holds templates by string key in an asset; a key may have a null template.
 */
namespace Streethaul.Sim;

public class SimplePreset : AssetRecord
{
    public class FactoryDataDictionary : AbstractSerializableDictionary<string, Template?>;

    public FactoryDataDictionary templateData = [];

    public FactoryDataDictionary Templates => templateData;
}
