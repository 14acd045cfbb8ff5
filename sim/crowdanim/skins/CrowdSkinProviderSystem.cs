namespace Streethaul.Sim.CrowdAnim;

/// <summary>Prepares the data of the crowd's skins once at the start, for drawing and for jobs.</summary>
[CreatedOnRequest]
[RunsIn<InitializationSystemGroup>]
public sealed class CrowdSkinProviderSystem : EntitySystem
{
    public CrowdSkinFactory? crowdSkinFactory;

    /// <summary>The data of all skins. It never changes, so jobs can read it in parallel.</summary>
    public sealed record Singleton(
        IReadOnlyDictionary<SkinAnimationHash, HashToIndexData> HashToLocalData, AnimationBlob AnimationBlob, SkinData[] Skins)
    {
        public bool HasSkin(int skinIndex) => (uint)skinIndex < (uint)Skins.Length;

        /// <summary>Returns the mesh itself, not an id.</summary>
        public Mesh GetMeshBatchId(int skinIndex) => Skins[skinIndex].GetMesh();

        /// <summary>Returns the material itself, not an id.</summary>
        public Material GetMaterialBatchId(int skinIndex) => Skins[skinIndex].GetMaterial();

        /// <summary>Returns -1 if the skin doesn't have the clip.</summary>
        public int GetLocalAnimationIndex(int skinIndex, int hash) =>
            HashToLocalData.TryGetValue(new(skinIndex, hash), out var found) ? found.LocalAnimationIndex : -1;

        /// <summary>Returns a clip of length 0 if the skin doesn't have it.</summary>
        public ClipBlobData GetClipData(int skinIndex, int animationHash) =>
            GetLocalAnimationIndex(skinIndex, animationHash) is >= 0 and var index
                ? AnimationBlob.SkinDataArray[skinIndex].Clips[index]
                : default;

        /// <summary>Requests another clip. Returns false if the skin doesn't have it.</summary>
        public bool UpdateAnimation(ref SkinUpdateComponent skinUpdateComponent, EnabledBits updateSkin, int i, int skinIndex, int animHash)
        {
            if (GetLocalAnimationIndex(skinIndex, animHash) < 0)
                return false;
            AnimEntitiesUtils.UpdateAnimation(ref skinUpdateComponent, updateSkin, i, animHash, startTime: 0);
            return true;
        }
    }

    public event Action OnInitialized = static () => { };

    protected override void OnCreate() => Enabled = false;

    protected override void OnUpdate() { }

    public void Initialize(CrowdSkinFactory crowdSkinFactory) => this.crowdSkinFactory = crowdSkinFactory;

    /// <summary>Creates the entity with the skin data. Returns the null entity if the factory has no skins.</summary>
    public Entity CreateBlobEntity()
    {
        if (!crowdSkinFactory!.HasAnimationContainer())
            return Entity.Null;
        SkinData[] skins = [.. crowdSkinFactory.CharacterAnimationContainer!.values];
        var blob = new AnimationBlobBuilder().Build(skins);
        var entity = Entities.Create();
        Entities.Add(entity, new AnimationBlobReference { BlobRef = blob });
        Entities.Add(entity, new Singleton(IndexClips(skins), blob, skins));
        OnInitialized();
        return entity;
    }

    /// <summary>If two clips of a skin have the same name, only the first can be found.</summary>
    static Dictionary<SkinAnimationHash, HashToIndexData> IndexClips(SkinData[] skins)
    {
        var indexes = new Dictionary<SkinAnimationHash, HashToIndexData>();
        var before = 0;
        for (var skin = 0; skin < skins.Length; skin++)
        {
            var clips = skins[skin].GetAnimations();
            for (var i = 0; i < clips.Length; i++)
                indexes.TryAdd(new(skin, clips[i].AnimationHash), new(i, before + i));
            before += clips.Length;
        }
        return indexes;
    }
}
