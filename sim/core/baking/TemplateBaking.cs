namespace Streethaul.Sim;

/// <summary>Makes entity templates of engine templates.</summary>
static class TemplateBaking
{
    const string ShelfName = "Templates";

    /// <summary>No template makes no entity.</summary>
    public static Entity BakeTemplate(this SceneBaking baking, Template? template, SceneObject owner) =>
        template is null ? Entity.Null : baking.BakeTemplate(template.Author(owner));

    /// <summary>What a template makes, to be baked. It lies below its owner until the scene is baked, but never wakes.</summary>
    public static SceneObject Author(this Template template, SceneObject owner)
    {
        var shelf = owner.Child(ShelfName);
        if (shelf is null)
        {
            shelf = owner.Scene.Create(ShelfName, owner);
            shelf.SetActive(false);
        }
        return owner.Scene.Create(template, shelf);
    }
}
