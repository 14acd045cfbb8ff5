namespace Streethaul.Sim.Roads;

/// <summary>A light post. It has a list of frames for each light group whose state they show.</summary>
public class TrafficLightObject : SceneComponent
{
    public class TrafficLightFrameData
    {
        public List<TrafficLightFrameBase> TrafficLightFrames = [];
    }

    public class TrafficLightFrameDataDictionary : AbstractSerializableDictionary<int, TrafficLightFrameData>;

    const int NoIndex = -1;
    const float SameDirection = 0.7f;

    public TrafficLightCrossroad? TrafficLightCrossroad { get; set; }

    /// <summary>Id of the junction whose lights the post shows; 0 for none.</summary>
    public int connectedId;
    public TrafficLightFrameDataDictionary trafficLightFrameData = [];

    public int ConnectedId { get => connectedId; set => connectedId = value; }
    public TrafficLightFrameDataDictionary TrafficLightFrames => trafficLightFrameData;
    public int FrameCount => trafficLightFrameData.Count;

    public bool HasLightIndex(int index) => trafficLightFrameData.ContainsKey(index);
    public List<TrafficLightFrameBase>? GetLightFrames(int index) => trafficLightFrameData.GetValueOrDefault(index)?.TrafficLightFrames;
    public IReadOnlyCollection<int> GetLightIndexes() => trafficLightFrameData.Keys;

    /// <summary>-1 for a frame in none of the lists.</summary>
    public int GetCurrentIndexFrame(TrafficLightFrameBase frame)
    {
        foreach (var (index, data) in trafficLightFrameData)
            if (data.TrafficLightFrames.Contains(frame))
                return index;
        return NoIndex;
    }

    public bool FrameHasIndex(TrafficLightFrameBase frame, int index) => GetCurrentIndexFrame(frame) == index;

    public void AddFrame(int index, TrafficLightFrameBase frame) => Add(trafficLightFrameData, index, frame);

    /// <summary>An index stays in the table even without frames.</summary>
    public bool TryToRemoveFrame(int index, TrafficLightFrameBase frame) => GetLightFrames(index)?.Remove(frame) ?? false;

    public bool ChangeFrameIndex(TrafficLightFrameBase frame, int oldIndex, int newIndex)
    {
        if (oldIndex == newIndex || !TryToRemoveFrame(oldIndex, frame))
            return false;
        if (GetLightFrames(oldIndex) is { Count: 0 })
            trafficLightFrameData.Remove(oldIndex);
        AddFrame(newIndex, frame);
        return true;
    }

    public bool ChangeFrameIndex(int oldIndex, int newIndex)
    {
        if (oldIndex == newIndex || GetLightFrames(oldIndex) is not { } frames)
            return false;
        foreach (var frame in frames.ToArray())
            ChangeFrameIndex(frame, oldIndex, newIndex);
        return true;
    }

    /// <summary>Assigns the post to another light group. Only for posts that show a single group.</summary>
    public bool SetFrameIndex(int newIndex) => FrameCount switch
    {
        1 => ChangeFrameIndex(trafficLightFrameData.Keys.First(), newIndex),
        0 => throw new ArgumentException("No frame exists"),
        _ => throw new ArgumentException("This method can work if the frame has only 1 frame index"),
    };

    /// <summary>
    /// Assigns all frames below the post to the group that is this many numbers higher. With two groups, an offset of 1 swaps them.
    /// </summary>
    public void SetIndexOffset(int offset)
    {
        var groups = Math.Max(FrameCount == 0 ? 0 : trafficLightFrameData.Keys.Max() + 1, 2);
        var table = new TrafficLightFrameDataDictionary();
        foreach (var frame in Object.GetInChildren<TrafficLightFrameBase>())
            Add(table, (offset + GetCurrentIndexFrame(frame)) % groups, frame);
        trafficLightFrameData = table;
    }

    public void AssignInitialChilds() => SetIndexOffset(0);

    public void SetupInitialIndexes()
    {
        foreach (var (index, data) in trafficLightFrameData)
            foreach (var frame in data.TrafficLightFrames)
                frame.initialLightIndex = index;
    }

    /// <summary>
    /// Makes the frames that face along the direction show the given light group, and those that face across it the other group.
    /// </summary>
    public void SetFrameIndexesByDirection(Vector3 forward, int lightIndex)
    {
        if (FrameCount == 0 || lightIndex < 0)
            return;
        var (index, data) = trafficLightFrameData.First();
        if (data.TrafficLightFrames is not [{ } first, ..])
            return;
        var axis = first.indexDirection.Z != 0 ? forward : Vector3.Cross(Vector3.UnitY, forward);
        var target = MathF.Abs(Vector3.Dot(first.Transform.Forward, axis)) > SameDirection ? lightIndex : (lightIndex + 1) % 2;
        if (index == target)
            return;
        if (FrameCount == 1)
        {
            trafficLightFrameData.Remove(index);
            trafficLightFrameData[target] = data;
        }
        else if (FrameCount == 2)
        {
            var (other, otherData) = trafficLightFrameData.Last();
            trafficLightFrameData[index] = otherData;
            trafficLightFrameData[other] = data;
        }
    }

    static void Add(TrafficLightFrameDataDictionary table, int index, TrafficLightFrameBase frame)
    {
        if (!table.TryGetValue(index, out var data))
            table[index] = data = new TrafficLightFrameData();
        if (!data.TrafficLightFrames.Contains(frame))
            data.TrafficLightFrames.Add(frame);
    }
}
