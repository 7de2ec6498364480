namespace Vela.Client;

static class RoleModel
{
    const string Stage = "AvatarSceneBox", Place = "1";

    /// <summary>Shows the role as it stands in the world.</summary>
    public static void Show(UISceneBox box)
    {
        box.InitSceneBox(Stage);
        if (ObjectManager.mRole?.mFBX.Alive() is { } figure)
            box.AddModel(EngineObject.Copy(figure), Place);
    }
}
