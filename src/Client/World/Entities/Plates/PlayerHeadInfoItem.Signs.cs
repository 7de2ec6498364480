/*
 * Loads two signs, for title and training, and gives them back to the pool. Each follows a
 * property of the entity: TitleChanged and TrainStateChange read it again and bring the sign up to
 * date. The title arrives through a callback, so _titlePath and _title tell which request still
 * counts.
 */
namespace Vela.Client;

public sealed partial class PlayerHeadInfoItem // what is loaded for it: its title, and the sign of how far its training has come
{
    SceneObject? titleObj, titleAniObj, trainStateImg, trainStateObj;
    Ticket? _title;
    /// <summary>What the title shows or waits for.</summary>
    string _titlePath = "";

    void TitleChanged(IGameSceneObject? o) => ShowRankAndTitle();

    /// <summary>Players can do without titles, their own and those of others.</summary>
    public void ShowRankAndTitle()
    {
        var isBlocked = _obj is CRoleObject ? SystemSetting.BlockMineTitle : SystemSetting.BlockOtherTitle;
        var title = isBlocked ? 0 : ReadInt(_obj?.mDataObject, "CurTitle");
        var path = title == 0 ? "" : TitleItemData.GetTpl(title)?.sHudRes ?? _titlePath; // an unknown one changes nothing
        // The same path is already shown or on its way, so it isn't loaded twice.
        if (titleObj == null || path == _titlePath)
            return;
        // Has to come before the new path is kept, since it clears _titlePath and closes the
        // earlier ticket.
        TakeBackTitle();
        if (path.Length == 0)
            return;
        _titlePath = path;
        var ticket = Ticket.Renew(ref _title);
        AssetManager.SpawnAsync(path, path, args =>
        {
            if (args is not [SceneObject sign])
                return;
            // A load can end after the title was changed or taken back; its sign then returns to
            // the pool and isn't hung beside the current one.
            if (titleObj == null || !ticket.Take())
            {
                AssetManager.Despawn(sign);
                return;
            }
            titleAniObj = sign;
            sign.SetActive(true);
            sign.transform.AttachTo(titleObj.transform);
            sign.SetLayerRecursively(titleObj.layer);
            Show(titleObj, true);
        });
    }

    void TakeBackTitle()
    {
        _title?.Close();
        AssetManager.Despawn(titleAniObj);
        (titleAniObj, _titlePath) = (null, "");
        Show(titleObj, false);
    }

    void TrainStateChange(IGameSceneObject? o)
    {
        if (trainStateImg == null)
            return;
        var level = ReadInt(o, "TrainStateLevel");
        Show(trainStateImg, level != 0);
        AssetManager.ShowTrainStateIcon(ref trainStateObj, trainStateImg.transform, level, bHud: true);
    }

    void TakeBackTrainState()
    {
        AssetManager.Despawn(trainStateObj);
        // Cleared so that the next TrainStateChange doesn't pass on an object already given back.
        trainStateObj = null;
        Show(trainStateImg, false);
    }
}
