namespace Streethaul.Sim.Roads;

/// <summary>
/// The sections into which a road scene is divided: one for each square of the ground in which something has to be loaded. Their indexes
/// start at 1.
/// </summary>
sealed class RoadSections(EntityManager entities, RoadScene scene)
{
    readonly record struct PlacedSegment(Entity Entity, Vector3 Position);

    sealed record Section(int Index, int Hash)
    {
        /// <summary>The road pieces, or parts of them, in this section. The first one also gets the section's pedestrian nodes.</summary>
        public readonly List<PlacedSegment> Segments = [];
    }

    readonly Dictionary<int, Section> sections = [];

    public bool Has(int hash) => sections.ContainsKey(hash);

    /// <summary>
    /// Adds a road piece, or a part of one, to its section. If there is no section yet, creates it, with an entity that stores its
    /// position.
    /// </summary>
    public void AddSegment(int hash, Entity segment, Vector3 position)
    {
        if (!sections.TryGetValue(hash, out var section))
        {
            sections[hash] = section = new Section(sections.Count + 1, hash);
            var description = entities.Create();
            entities.Add(description, new SectionMetadata { Section = new(scene.Id, section.Index) });
            entities.Add(description, new RoadSectionData { SegmentHash = hash, SectionIndex = section.Index, Position = position });
        }
        section.Segments.Add(new PlacedSegment(segment, position));
        entities.Add(segment, new SegmentComponent { SectionIndex = section.Index, SegmentHash = hash });
        entities.Add(segment, new SceneSection(scene.Id, section.Index));
        entities.Add<SegmentUnloadTag>(segment);
        entities.SetEnabled<SegmentUnloadTag>(segment, false);
    }

    /// <summary>Returns the first segment of a section. If the section has none, creates an empty one.</summary>
    public Entity GetOrCreate(int hash, Vector3 position)
    {
        if (!sections.ContainsKey(hash))
        {
            var segment = entities.Create(ComponentType.Of<SegmentInitTag>(),
                ComponentType.Of<DynamicBuffer<SegmentPedestrianNodeData>>(), ComponentType.Of<DynamicBuffer<SegmentTrafficNodeData>>());
            AddSegment(hash, segment, HashMapHelper.GetCellPosition(position, scene.Streaming.SectionCellSize));
        }
        return sections[hash].Segments[0].Entity;
    }

    public void Place(Entity entity, int hash) => entities.Add(entity, new SceneSection(scene.Id, sections[hash].Index));

    /// <summary>
    /// Returns the hash of the section at a position. If there is none, returns that of the nearest road piece closer than
    /// <paramref name="reach"/> times a section's size, or else the hash that a new section at the position would have.
    /// </summary>
    public int FindHash(Vector3 position, float reach)
    {
        var own = scene.GetSectionHash(position);
        if (Has(own))
            return own;
        float size = scene.Streaming.SectionCellSize, nearest = size * reach;
        foreach (var hash in HashMapHelper.GetHashMapPosition9Cells(position with { Y = 0 }, size, size))
            foreach (var segment in sections.GetValueOrDefault(hash)?.Segments ?? [])
            {
                var distance = Vector3.Distance(segment.Position with { Y = position.Y }, position);
                if (distance >= nearest)
                    continue;
                nearest = distance;
                own = hash;
            }
        return own;
    }
}
