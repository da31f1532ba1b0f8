return { Vector2 = {}, Vector3 = {}, Vector4 = {}, Quaternion = {}, Color = {}, Ray = {} }
