/*
 * Shows an icon for the "TrainStateLevel" property of the plate's entity. Opening binds the
 * property to a handler, which turns the icon's holder on or off and passes the level on to the
 * asset manager. Closing unbinds it and despawns the icon that trainStateObj has held in between.
 */
using Vela.Client.Core;

namespace Vela.Client;

public sealed partial class PlayerHeadInfoItem // the sign of how far a player's training has come
{
    SceneObject? trainStateImg, trainStateObj;

    public override void OnInit()
    {
        base.OnInit();
        trainStateImg = content.Alive()?.Get<SceneObject>("TrainState");
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (_obj is not null)
            BindPropManager.BindProp(_obj, "TrainStateLevel", TrainStateChange, FirstCall: true);
    }

    public override void OnClose()
    {
        BindPropManager.UnBindProp(_obj, "TrainStateLevel", TrainStateChange);
        AssetManager.Despawn(trainStateObj);
        trainStateObj = null;
        base.OnClose();
    }

    void TrainStateChange(IGameSceneObject? o)
    {
        // Without an object to ask, the level stays 0, which turns the holder off.
        var level = 0;
        o?.QueryPropInt("TrainStateLevel", ref level);
        if (trainStateImg == null)
            return;
        trainStateImg.SetActive(level != 0);
        AssetManager.ShowTrainStateIcon(ref trainStateObj, trainStateImg.transform, level, bHud: true);
    }
}
