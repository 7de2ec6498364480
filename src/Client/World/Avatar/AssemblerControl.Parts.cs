namespace Vela.Client;

public sealed partial class AssemblerControl // single parts, and who waits for them
{
    /// <summary>A model that waits for some of its parts. Those that don't come don't hold up the rest.</summary>
    sealed class Assembler(Avatar worker, Action<Avatar?> done)
    {
        public readonly Avatar Worker = worker;
        public readonly List<Ticket> Parts = [];
        /// <summary>None once the model has gone.</summary>
        public Action<Avatar?>? Done = done;

        public bool IsWaiting => Done is not null && Worker != null && Parts.Exists(static part => part.IsOpen);
    }

    readonly List<Assembler> assemblerList = [];

    /// <summary>Asks for parts, 0 for none, and calls back in the next step once all of them are on.</summary>
    void Request(SceneObject model, ReadOnlySpan<(AssembleElement Element, ushort Id)> parts, int detail, Action<Avatar?> done)
    {
        if (model.Get<Avatar>() is not { } avatar)
        {
            done(null);
            return;
        }
        var assembler = new Assembler(avatar, done);
        assemblerList.Add(assembler);
        foreach (var (element, id) in parts)
            if (id != 0 && avatar.AddPart((byte)element, id, detail) is { } ticket)
                assembler.Parts.Add(ticket);
    }

    /// <summary>A frame: tells who waits for what is complete.</summary>
    public void AssembleUpdate()
    {
        for (var i = 0; i < assemblerList.Count;) // who is told may ask for more
        {
            var assembler = assemblerList[i];
            if (assembler.IsWaiting)
            {
                i++;
                continue;
            }
            assemblerList.RemoveAt(i);
            if (assembler.Worker == null)
                continue;
            try
            {
                assembler.Done?.Invoke(assembler.Worker);
            }
            catch (Exception e)
            {
                LogHelper.ErrorFormat("[Assembler IsDone] is error, e : {0}", e);
            }
        }
    }

    /// <summary>The model goes: nobody is told any more that it is complete.</summary>
    void Abandon(Avatar worker)
    {
        foreach (var assembler in assemblerList)
            if (assembler.Worker == worker)
                assembler.Done = null;
    }

    /// <summary>Puts one part on a model. False when there is none to put on.</summary>
    public bool AssembleOne(SceneObject? model, AssembleElement element, ushort resId, int lodLevel, Action<Avatar?> callback)
    {
        if (resId == 0 || model == null)
            return false;
        Request(model, [(element, resId)], lodLevel, callback);
        return true;
    }

    public bool UnAssembleOne(SceneObject? model, AssembleElement element)
    {
        model.Alive()?.Get<Avatar>()?.RemovePart((byte)element);
        return true;
    }

    static List<SceneObject>? WornBy(Avatar? avatar, AssembleElement element, ushort id) =>
        avatar.Alive()?.GetPart((byte)element) is { gos.Count: > 0 } part && part.resId == id ? part.gos : null;

    // What a figure wears that is no entity. The callback gets what hangs on it now, or none where that can't be had.

    /// <param name="callback">Gets one for each hand: the left one first.</param>
    public bool AssembleWeapon(ushort weaponId, SceneObject? root, int lodLevel, Action<IReadOnlyList<SceneObject>?>? callback) =>
        AssembleOne(root, AssembleElement.Weapon, weaponId, lodLevel, avatar => callback?.Invoke(WornBy(avatar, AssembleElement.Weapon, weaponId)));

    /// <param name="animate">They vanish and come back by turns, as on the ground.</param>
    public bool AssembleWing(ushort wingId, SceneObject? root, int lodLevel, bool animate, Action<SceneObject?>? callback) =>
        AssembleOne(root, AssembleElement.Wing, wingId, lodLevel, avatar =>
        {
            var wing = WornBy(avatar, AssembleElement.Wing, wingId)?[0];
            if (wing != null)
            {
                Animators.AlloceAgent(wing);
                Animators.PlayAgent(wing, DAnimatorControl.CustomState.Idle, AnimDefine.AC_IDLE_SHOW);
                WingBehavior.ShowWing(wing, animate);
            }
            callback?.Invoke(wing);
        });

    public bool AssembleFalun(ushort falunId, SceneObject? root, int lodLevel, Action<SceneObject?>? callback) =>
        AssembleOne(root, AssembleElement.Falun, falunId, lodLevel, avatar => callback?.Invoke(WornBy(avatar, AssembleElement.Falun, falunId)?[0]));

    // What an entity wears: the property says so, or else the row of the avatar. False when nothing changes.

    public bool AssembleHair(SceneObject? model, CGameObject? dataObj, IGameSceneObject? sceneObj, int avatarId, Action? done = null) =>
        Wear(model, dataObj, sceneObj, AssembleElement.Hair, "Hair", AvatarData.GetTpl(avatarId)?.Hair, done);

    public bool AssembleBody(SceneObject? model, CGameObject? dataObj, IGameSceneObject? sceneObj, int avatarId, Action? done = null)
    {
        if (avatarId == 0 && dataObj is CRoleObject or CPlayerObject)
            avatarId = RoleConfigData.GetTemplate(dataObj.sex, dataObj.job)?.Avatar2 ?? 0;
        return Wear(model, dataObj, sceneObj, AssembleElement.Body, "Cloth", AvatarData.GetTpl(avatarId)?.Body, done);
    }

    public bool AssembleWeapon(SceneObject? model, CGameObject? dataObj, IGameSceneObject? sceneObj, int avatarId, Action? done = null) =>
        Wear(model, dataObj, sceneObj, AssembleElement.Weapon, "Weapon", AvatarData.GetTpl(avatarId)?.Weapon, done);

    public bool AssembleWing(SceneObject? model, CGameObject? dataObj, IGameSceneObject? sceneObj, int avatarId, Action? done = null) =>
        Wear(model, dataObj, sceneObj, AssembleElement.Wing, "Wing", AvatarData.GetTpl(avatarId)?.Wing, done);

    /// <summary>Without a property it keeps what it has: who takes the wheel away says so.</summary>
    public bool AssembleFalun(SceneObject? model, CGameObject? dataObj, IGameSceneObject? sceneObj, Action? done = null) =>
        sceneObj is not null && GetPropValue("RebirthShowId", sceneObj) != 0 && Wear(model, dataObj, sceneObj, AssembleElement.Falun, "RebirthShowId", null, done);

    bool Wear(SceneObject? model, CGameObject? o, IGameSceneObject? data, AssembleElement element, string property, ushort? usual, Action? done)
    {
        if (model == null || o is null || data is null)
            return false;
        var id = GetPropValue(property, data) is not 0 and var own ? own : usual ?? 0;
        if (o.outfit.Ask(element, id) is not { } ticket)
            return false;
        if (id == 0)
            model.Get<Avatar>()?.Forget((byte)element);
        AssembleOne(model, element, id, DetailOf(o), avatar =>
        {
            if (!ticket.Take())
                return;
            if (WornBy(avatar, element, id) is { } worn)
                Tell(o, element, worn);
            done?.Invoke();
        });
        return true;
    }

    static void Tell(CGameObject o, AssembleElement element, List<SceneObject> worn)
    {
        switch (element)
        {
            case AssembleElement.Hair or AssembleElement.Body:
                o.OnClothesReady();
                break;
            case AssembleElement.Weapon:
                o.OnWeaponReady(worn);
                break;
            case AssembleElement.Wing:
                Animators.AlloceAgent(worn[0]);
                o.OnWingReady(worn[0]);
                break;
            case AssembleElement.Falun:
                Animators.AlloceAgent(worn[0]);
                o.OnFalunReady(worn[0]);
                break;
        }
    }

    public void Clear() => assemblerList.Clear();
}
