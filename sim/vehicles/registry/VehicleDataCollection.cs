namespace Streethaul.Sim.Vehicles;

/// <summary>
/// All car models. A model's index in the list is its number everywhere. Models without settings of their own use those given here.
/// </summary>
public sealed class VehicleDataCollection : EngineSoundSettings
{
    [Flags]
    public enum SettingsType
    {
        None = 0,
        CustomEngine = 1,
        CustomSound = 2,

        /// <summary>The model uses all settings of another model.</summary>
        Overwrite = 4,
    }

    /// <summary>Which models a list for an author contains.</summary>
    public enum ShowType
    {
        All = 0,

        /// <summary>Only the model <see cref="showIndex"/>.</summary>
        ByIndex = 1,
        Toolbar = 2,

        /// <summary>The models whose names contain <see cref="searchName"/>.</summary>
        ByName = 3,
    }

    readonly List<VehicleData> vehicleDataList = [];
    readonly List<string> vehicleDataKeys = [];

    /// <summary>Whether the pitch rises anew in each gear.</summary>
    public bool UseGears { get; set; } = true;

    public IReadOnlyList<VehicleData> VehicleDataList => vehicleDataList;
    public IReadOnlyList<string> VehicleDataKeys => vehicleDataKeys;
    public CarSoundDictionary SharedCarSoundData { get; } = new()
    {
        [CarSoundType.Ignition] = null,
        [CarSoundType.Idle] = null,
        [CarSoundType.Driving] = null,
        [CarSoundType.Horn] = null,
        [CarSoundType.EnterCar] = null,
        [CarSoundType.ExitCar] = null,
    };

    /// <summary>The models' names, for selection lists.</summary>
    public string[] Options => [.. vehicleDataList.Select(static data => data.Name)];

    // ---- a list in which an author finds a model ----

    public ShowType CurrentShowType { get; set; }

    /// <summary>-1 shows all models.</summary>
    public int showIndex = -1;
    public string searchName = "";

    public bool CanShow(int carModelIndex) => CurrentShowType switch
    {
        ShowType.ByIndex or ShowType.Toolbar => showIndex == -1 || showIndex == carModelIndex,
        ShowType.ByName => searchName != ""
            && vehicleDataList.ElementAtOrDefault(carModelIndex)?.Name.Contains(searchName, StringComparison.OrdinalIgnoreCase) == true,
        _ => true,
    };

    // ---- models ----

    /// <summary>Returns false if the id is already used.</summary>
    public bool AddData(string name, string id, bool report = false)
    {
        if (Contains(id))
            return false;
        vehicleDataKeys.Add(id);
        vehicleDataList.Add(new VehicleData { Name = name });
        if (report)
            Log.Info($"VehicleDataCollection. ID '{id}' added.");
        return true;
    }

    public bool RemoveData(string id) => RemoveDataAt(GetCarModelIndexByID(id));

    /// <summary>The numbers of all later models decrease by one.</summary>
    public bool RemoveDataAt(int removeIndex)
    {
        if ((uint)removeIndex >= (uint)vehicleDataKeys.Count)
            return false;
        vehicleDataKeys.RemoveAt(removeIndex);
        vehicleDataList.RemoveAt(removeIndex);
        return true;
    }

    public void ClearData()
    {
        vehicleDataList.Clear();
        vehicleDataKeys.Clear();
    }

    public bool Contains(string id) => vehicleDataKeys.Contains(id);

    /// <summary>Returns -1 if there is none.</summary>
    public int GetCarModelIndexByID(string? id) => id is null ? -1 : vehicleDataKeys.IndexOf(id);

    /// <summary>Finds a model by the <see cref="NameHash"/> of its id. Returns -1 if there is none.</summary>
    public int GetLocalIndexByHash(int idHash) => vehicleDataKeys.FindIndex(id => NameHash.Of(id) == idHash);

    public VehicleData? GetDataByID(string id) => GetCarModelIndexByID(id) is >= 0 and var index ? vehicleDataList[index] : null;

    /// <summary>Returns the model's id.</summary>
    public string GetName(int carModelIndex) => (uint)carModelIndex < (uint)vehicleDataKeys.Count ? vehicleDataKeys[carModelIndex] : "NaN";

    public void UpdateName(int carModelIndex, string name) => vehicleDataList[carModelIndex].Name = name;

    /// <summary>Makes the model <paramref name="sourceID"/> use the settings of <paramref name="clonedID"/>.</summary>
    public void SetClone(string sourceID, string clonedID)
    {
        if (GetDataByID(sourceID) is { } data && Contains(clonedID))
        {
            data.SourceVehicleID = clonedID;
            data.SettingsType = SettingsType.Overwrite;
        }
        else
            DiscardClone(sourceID);
    }

    public void DiscardClone(string sourceID)
    {
        if (GetDataByID(sourceID) is not { } data)
            return;
        data.SourceVehicleID = "";
        data.SettingsType &= ~SettingsType.Overwrite;
    }
}
