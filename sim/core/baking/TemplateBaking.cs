namespace Streethaul.Sim;

/// <summary>Makes entity templates of engine templates.</summary>
static class TemplateBaking
{
    const string ShelfName = "Templates";

    /// <summary>The authored object lies below its owner until the scene is baked, but never wakes. No template makes no entity.</summary>
    public static Entity BakeTemplate(this SceneBaking baking, Template? template, SceneObject owner)
    {
        if (template is null) return Entity.Null;
        var shelf = owner.Child(ShelfName);
        if (shelf is null)
        {
            shelf = owner.Scene.Create(ShelfName, owner);
            shelf.SetActive(false);
        }
        return baking.BakeTemplate(owner.Scene.Create(template, shelf));
    }
}
