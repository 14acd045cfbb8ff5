namespace Streethaul.Sim.CrowdAnim;

/// <summary>Prepares, once at the start, what drawing and jobs need to know of the crowd's skins.</summary>
[CreatedOnRequest]
[RunsIn<InitializationSystemGroup>]
public sealed class CrowdSkinProviderSystem : EntitySystem
{
    public CrowdSkinFactory? crowdSkinFactory;

    /// <summary>The skins as a component. Nothing changes it, so jobs read it side by side.</summary>
    public sealed record Singleton(
        IReadOnlyDictionary<SkinAnimationHash, HashToIndexData> HashToLocalData, AnimationBlob AnimationBlob, SkinData[] Skins)
    {
        public bool HasSkin(int skinIndex) => (uint)skinIndex < (uint)Skins.Length;
        public Mesh GetMeshBatchId(int skinIndex) => Skins[skinIndex].GetMesh();
        public Material GetMaterialBatchId(int skinIndex) => Skins[skinIndex].GetMaterial();

        /// <summary>-1 for a clip that the skin lacks.</summary>
        public int GetLocalAnimationIndex(int skinIndex, int hash) =>
            HashToLocalData.TryGetValue(new(skinIndex, hash), out var found) ? found.LocalAnimationIndex : -1;

        /// <summary>A clip of no length for one that the skin lacks.</summary>
        public ClipBlobData GetClipData(int skinIndex, int animationHash) =>
            GetLocalAnimationIndex(skinIndex, animationHash) is >= 0 and var index
                ? AnimationBlob.SkinDataArray[skinIndex].Clips[index]
                : default;

        /// <summary>Asks for another clip. False, and nothing is asked, when the skin lacks it.</summary>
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

    /// <summary>Makes no entity when the factory has no skins.</summary>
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

    /// <summary>Where two clips of a skin have one name, the first one is found.</summary>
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
