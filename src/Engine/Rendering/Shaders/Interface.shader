shader Engine/Interface
color _Color #FFFFFF
texture _MainTex white
queue transparent
---
